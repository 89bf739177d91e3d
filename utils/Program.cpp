#include "utils/Program.h"
#include "utils/Files.h"
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <filesystem>
#include <fmt/format.h>

const Path& ProgramFolder()
{
    static const Path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    return folder;
}

std::string StackText()
{
    void* frames[64];
    const int count = backtrace(frames, std::size(frames));
    std::string text;
    for (int i = 2; i < count; ++i) { // without this function and its caller
        Dl_info place {};
        dladdr(frames[i], &place);
        char* readable = place.dli_sname ? abi::__cxa_demangle(place.dli_sname, nullptr, nullptr, nullptr) : nullptr;
        const char* name = readable ? readable : place.dli_sname ? place.dli_sname : "?";
        const auto offset = static_cast<char*>(frames[i]) - static_cast<char*>(place.dli_fbase);
        text += fmt::format("{}{} (+{:#x})", text.empty() ? "" : "\n", name, offset);
        free(readable);
    }
    return text;
}
