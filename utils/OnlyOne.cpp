#include "utils/OnlyOne.h"
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <unistd.h>

static volatile sig_atomic_t wasAsked = 0;

bool OnlyOne::Take(const Path& folder)
{
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    std::signal(
        SIGUSR1, +[](int) { wasAsked = 1; });
    // The lock goes with the process, however it ends; so the file stays open.
    const int file = open((folder + "/running").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    struct flock lock {
        .l_type = F_WRLCK, .l_whence = SEEK_SET
    };
    if (file < 0 || fcntl(file, F_SETLK, &lock) == 0)
        return true; // Where nothing can be written, nothing is overwritten.
    if (fcntl(file, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK && lock.l_pid > 0)
        kill(lock.l_pid, SIGUSR1);
    close(file);
    return false;
}

bool OnlyOne::WasAsked()
{
    if (!wasAsked)
        return false; // Setting it back here would lose a call that comes just now.
    wasAsked = 0;
    return true;
}
