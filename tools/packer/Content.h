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

// Calls work(0) to work(count - 1) on all cores.
template <class Work> void ForAll(size_t count, Work work)
{
    std::atomic<size_t> next = 0;
    const auto help = [&] {
        for (size_t i = next++; i < count; i = next++)
            work(i);
    };
    std::vector<std::jthread> helpers;
    for (size_t i = 1; i < std::min<size_t>(count, std::thread::hardware_concurrency()); ++i)
        helpers.emplace_back(help);
    help();
}
}
