#pragma once
#include "stage/Film.h"

// A film, by the name that modules know:  Screen VideoController startsWhenReady=yes
class VideoController : public Film { };
