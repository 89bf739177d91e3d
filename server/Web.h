#pragma once
#include "server/Files.h"
#include "server/Trouble.h"
#include <map>
#include <string>

namespace server {
// What is asked over HTTP, whoever carries it.
struct WebRequest {
    std::string method, path, body;
    std::map<std::string, std::string> headers {};
    std::string address {}; // whose it is; empty: this machine's own

    std::string Header(std::string_view name) const; // whatever the case of its letters; "" without one
};

struct WebAnswer {
    int status = 200; // 0: none came.
    std::string body {};
    FileRest file {};                  // comes after the body
    std::string range {};              // "bytes 500-999/1000" with status 206
    std::optional<Trouble> trouble {}; // What happens to it on its way.
};
}
