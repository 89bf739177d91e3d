#pragma once
#include "stage/Geometry.h"
#include <string>

// What the system does for whoever writes: its input method, and on a phone the keyboard on the screen. What it types
// comes as Input::Text and Input::Composing.
struct Keyboard {
    static void Show(Rect canvas); // where is written: the input method puts its suggestions beside it
    static void Hide();
};

struct Clipboard {
    static std::string Text();
    static void SetText(const std::string& text);
};
