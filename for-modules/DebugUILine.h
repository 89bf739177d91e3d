#pragma once
#include "stage/Component.h"

// Marks a line that is only there while one works on a screen.
class DebugUILine : public Component { };
