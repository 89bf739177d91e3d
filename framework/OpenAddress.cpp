#include "framework/OpenAddress.h"
#include <chrono>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

extern char** environ;

// No shell sees it.
bool OpenAddress(const std::string& address)
{
    if (!address.starts_with("https://") && !address.starts_with("http://"))
        return false;
    const char* words[] = { "xdg-open", address.c_str(), nullptr };
    pid_t process = 0;
    if (posix_spawnp(&process, words[0], nullptr, nullptr, const_cast<char**>(words), environ) != 0)
        return false;
    // Without a browser it fails at once; with one it may last as long as the browser.
    constexpr int patience = 100;
    for (int i = 0, state = 0; i < patience; ++i) {
        if (waitpid(process, &state, WNOHANG) == process)
            return WIFEXITED(state) && WEXITSTATUS(state) == 0;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return true;
}
