#include "stage/Log.h"
#include "stage/Object.h"
#include "stage/PerRun.h"
#include "stage/Screen.h"
#include <atomic>
#include <mutex>
#include <thread>

static const std::thread::id mainThread = std::this_thread::get_id();
static LogReceiver receiver;
static std::vector<std::pair<LogKind, std::string>> lines;
namespace {
struct Spoken {
    LogKind kind;
    std::string text, stack;
};
}
static std::vector<Spoken> fromOthers;
static std::mutex othersMutex;
static std::atomic<bool> othersSpoke = false;

namespace {
// A fault in every frame would fill memory and disk: it is told at its first, 10th, 100th … time.
struct Repeated {
    std::string text;
    int count = 0, next = 1;
};
}
static PerRun<std::vector<Repeated>> recent; // the newest last

static bool IsNews(LogKind kind, std::string& text)
{
    constexpr size_t kept = 8;
    if (kind == LogKind::Log)
        return true;
    auto found = std::ranges::find(*recent, text, &Repeated::text);
    if (found == recent->end()) {
        if (recent->size() == kept)
            recent->erase(recent->begin());
        found = recent->insert(recent->end(), { text });
    }
    if (++found->count < found->next)
        return false;
    found->next *= 10;
    if (found->count > 1)
        text += " (" + std::to_string(found->count) + " times)";
    return true;
}

// On the main thread
static void Take(LogKind kind, std::string text, std::string_view stack)
{
    static bool isReceiving = false;
    if (!IsNews(kind, text))
        return;
    std::string& line = lines.emplace_back(kind, text).second;
    if (line.find(stack) == line.npos)
        line.append(", in ").append(stack);
    constexpr const char* names[] = { "error", "assert", "warning", "log", "exception" };
    std::fprintf(stderr, "%s: %s\n", names[int(kind)], line.c_str());
    if (!receiver || isReceiving)
        return;
    isReceiving = true;
    try {
        receiver(text, stack, kind);
    } catch (...) { // Whoever writes the log has nobody to complain to.
        std::fprintf(stderr, "error: the log's receiver failed\n");
    }
    isReceiving = false;
}

static void Write(LogKind kind, std::string text, std::string stack)
{
    if (std::this_thread::get_id() == mainThread)
        return Take(kind, std::move(text), stack);
    {
        const std::scoped_lock lock(othersMutex);
        fromOthers.push_back({ kind, std::move(text), std::move(stack) });
        othersSpoke = true;
    }
    Screen::Wake();
}

void WriteLog(LogKind kind, std::string_view text) { Write(kind, std::string(text), {}); }

void DeliverLog()
{
    if (!othersSpoke.exchange(false))
        return;
    std::unique_lock lock(othersMutex);
    const auto spoken = std::exchange(fromOthers, {});
    lock.unlock();
    for (const auto& [kind, text, stack] : spoken)
        Take(kind, text, stack);
}

std::string NameOf(const Thing& thing)
{
    if (const auto* object = dynamic_cast<const Object*>(&thing))
        return object->Path();
    const auto* component = dynamic_cast<const Component*>(&thing);
    return component ? component->object->Path() + " (" + std::string(component->Info().name) + ")" : "";
}

void LogCaught(const Thing* where)
{
    const std::string path = where ? NameOf(*where) : "";
    try {
        throw;
    } catch (const std::exception& error) {
        Write(LogKind::Exception, error.what(), path);
    } catch (...) {
        Write(LogKind::Exception, "something that is no exception was thrown", path);
    }
}

void SetLogReceiver(LogReceiver to) { receiver = std::move(to); }
const std::vector<std::pair<LogKind, std::string>>& LogLines() { return lines; }
