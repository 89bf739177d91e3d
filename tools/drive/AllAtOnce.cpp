#include "stage/Clock.h"
#include "stage/Driver.h"
#include "stage/Sprite.h"
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

constexpr size_t longestText = 4096;

[[noreturn]] static void RunCopy(const std::function<std::string()>& work, int says, pid_t original)
{
    prctl(PR_SET_PDEATHSIG, SIGKILL); // Nobody waits for a copy whose original was ended, perhaps before this line.
    if (getppid() != original || !std::freopen("/dev/null", "w", stderr))
        _exit(1);
    std::string text;
    int result = 0;
    try {
        text = work();
    } catch (const std::exception& error) {
        text = error.what();
        result = 1;
    }
    text.resize(std::min(text.size(), longestText));
    std::fflush(nullptr);
    _exit(write(says, text.data(), text.size()) < 0 ? 1 : result); // What it shares is not its own to tidy up.
}

// all_at_once(20, function(i) … return "a short text" end): runs it for 1 to 20 and gives the texts. Each runs in a
// silent copy of this process, all from the same moment on, as many side by side as there are cores (or JOBS).
static std::vector<std::string> AllAtOnce(int count, std::function<std::string(int)> work)
{
    const char* told = std::getenv("JOBS");
    const size_t jobs = told ? size_t(std::max(std::atoi(told), 1)) : std::max(std::thread::hardware_concurrency(), 1u);
    std::vector<std::string> texts(size_t(std::max(count, 0)));
    struct Copy {
        size_t place;
        int says; // a pipe's end; its text is short enough to wait there
    };
    std::map<pid_t, Copy> copies;
    std::string failure;
    // A copy has this thread only, and would wait for ever for what others still do.
    while (Clock::Awaited::count > 0)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Album::ForgetUnseen(0); // Pictures that are being unpacked
    const pid_t original = getpid();
    for (size_t next = 0; (next < texts.size() && failure.empty()) || !copies.empty();) {
        if (next < texts.size() && failure.empty() && copies.size() < jobs) {
            int ends[2];
            std::fflush(nullptr);
            const pid_t copy = pipe(ends) == 0 ? fork() : -1;
            if (copy < 0)
                throw std::runtime_error("no further process can be started");
            if (copy == 0)
                RunCopy([&] { return work(int(next) + 1); }, ends[1], original);
            close(ends[1]);
            copies[copy] = { next++, ends[0] };
            continue;
        }
        int status = 0;
        const auto ended = copies.find(wait(&status));
        if (ended == copies.end())
            continue;
        const auto [place, says] = ended->second;
        char text[longestText];
        const ssize_t length = read(says, text, sizeof text);
        close(says);
        copies.erase(ended);
        texts[place].assign(text, size_t(std::max<ssize_t>(length, 0)));
        if (status != 0)
            failure = texts[place].empty() ? "a copy of this process has crashed" : texts[place];
    }
    if (!failure.empty())
        throw std::runtime_error(failure);
    return texts;
}
static const Driver::Word allAtOnce { "all_at_once", AllAtOnce };
