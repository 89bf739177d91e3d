#pragma once
#include "server/Trouble.h"
#include <map>
#include <string>

// What is asked over HTTP, whoever carries it.
struct WebRequest {
    std::string method, path, body;
    std::map<std::string, std::string> headers {};
};

struct WebAnswer {
    int status = 200; // 0: none came.
    std::string body {};
    std::optional<Trouble> trouble {}; // What happens to it on its way.
};
