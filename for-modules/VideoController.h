#pragma once
#include "stage/Film.h"

// A film, by the name that modules know. It plays by itself, unless its template says startsWhenReady=no.
class VideoController : public Film {
public:
    VideoController() { startsWhenReady = true; }
};
