#pragma once
#include "stage/Film.h"

// Behind every Film: a packaged one by its name, a file, or an address. One from the web is seen while it arrives, and
// kept for the next time, which needs no network.
std::shared_ptr<FilmSource> FindFilm(const std::string& from);
