#pragma once
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <sys/resource.h>

// ./bench sets BEGIN to the time, in seconds since 1970, at which it starts a program.
inline void TellStart()
{
    using namespace std::chrono;
    if (const char* begin = std::getenv("BEGIN"))
        std::printf("started %.1f ms\n",
            duration<double, std::milli>(system_clock::now().time_since_epoch()).count() - std::atof(begin) * 1000);
}

inline void TellMemory()
{
    rusage used;
    getrusage(RUSAGE_SELF, &used);
    std::printf("peak %.1f MB\n", double(used.ru_maxrss) / 1024);
}
