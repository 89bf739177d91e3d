#pragma once
#include "stage/Hook.h"
#include "stage/Sound.h"

// A short sound of a widget, by its name among those of the page. The audio manager plays it.
inline Hook<Ref<Sound>(std::string_view name)> playTempSound;
