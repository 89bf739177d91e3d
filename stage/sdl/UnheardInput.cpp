#include "stage/Input.h"

// Until stage/Input.cpp is there, nobody hears the fingers.
[[gnu::weak]] void Input::Finger(int, Phase, Vec2) { }
[[gnu::weak]] void Input::Key(std::string_view, bool) { }
[[gnu::weak]] void Input::Text(std::string_view) { }
[[gnu::weak]] void Input::Composing(std::string_view, int) { }
