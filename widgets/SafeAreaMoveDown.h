#pragma once
#include "stage/Hook.h"
#include "stage/Object.h"

// Moves top bars below a notch.
namespace SafeAreaMoveDown {
// `margin`: what the bars keep free by themselves. The system may know its safe area only after some frames.
void MoveDownUI(std::vector<Ref<Object>> rectangles, float margin);
inline Hook<float()> topInset; // the unsafe band's height in points; without it there is none
}
