#pragma once
#include "stage/PerRun.h"
#include <string>

// Who is signed in, as far as requests and files need to know. The user model writes it.
struct Session {
    static inline PerRun<std::string> token, userId; // empty before the login
};
