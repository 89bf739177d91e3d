#pragma once
#include "utils/Files.h"
#include <atomic>
#include <optional>
#include <thread>
#include <vector>

namespace packer {
// What people edit, and which bundle of the app it becomes.
enum class Kind { Picture, Sound, Music, Line, Table, Template, HotFix, Plain };

struct Bundle {
    std::string name; // as the app asks for it: "CommonResources/Sprite/Common/Icon"
    Kind kind;
    std::vector<Path> sources; // below the project's folder, in the order in which they are joined
    std::string line {};       // Kind::Line: what is said, as its list tells it; a recording is its second source
    int lineNumber = 0;
};

struct Mistake {
    Path file;
    int line; // 0: the file as a whole
    std::string text;
    bool operator==(const Mistake&) const = default;
};
using Mistakes = std::vector<Mistake>;

// All bundles of a project, by name. A file that has no place among them is a mistake.
std::vector<Bundle> FindBundles(const Path& project, Mistakes& mistakes);

// The name of the bundle that a file goes into; empty when it has no place.
std::string BundleOf(const Path& file);

// "Game7_2Config" fits "Game*_*Config"; ** also fits "/". Gives what the stars stand for, or none.
std::optional<std::vector<std::string>> Fit(std::string_view pattern, std::string_view text);

// "Prefab" and "prefab" are one name.
std::string Lower(std::string text);

// Cores that nobody works on, besides the one that asks.
inline std::atomic<int> idleCores = std::max(1, int(std::thread::hardware_concurrency())) - 1;

inline bool TakeIdleCore()
{
    if (--idleCores >= 0)
        return true;
    ++idleCores;
    return false;
}

// Calls work(0) to work(count - 1) on all cores. Work that does the same within gets those that have become idle, so
// that never more pictures are in memory than there are cores.
template <class Work> void ForAll(size_t count, Work work)
{
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> helpers;
    const auto help = [&] {
        for (size_t i = next++; i < count; i = next++)
            work(i);
        ++idleCores;
    };
    for (size_t i = next++; i < count; i = next++) {
        for (; next < count && TakeIdleCore(); helpers.emplace_back(help)) { }
        work(i);
    }
}
}
