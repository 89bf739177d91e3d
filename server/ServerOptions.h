#pragma once
#include "server/Facts.h"
#include <functional>
#include <string>
#include <vector>

namespace server {
// What every server is told, however it is reached.
struct ServerOptions {
    std::string folder;                // Everything it keeps lies here.
    std::vector<std::string> files {}; // Further folders whose content is served: "/tivora_app/movie/movie.mp4" …
    std::string package {};            // The bundles that the app brings, with their "Bundle.txt".
    std::function<void(const std::string&)> console {}; // What a person has to read; else it is printed.
    std::string uploadKey {};                           // Signs what apps upload; without one nobody can.
    bool isVerbose = false;                             // Prints one line for each request.
    Facts facts = Facts::OfApp();
};
}
