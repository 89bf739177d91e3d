/*
 * Filters errors and appends them to a log file that is made when the first one arrives. On the
 * main thread LogError goes straight to LogToFile, which has RefreshOrCreateFile prepare the file
 * before it writes; with an owner set, other threads go through WriteLog instead. The file's path
 * and writer in current have no lock, so writing has to stay on one thread.
 */
#include "utils/LogUtils.h"
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "stage/lua/Lua.h"
#include "utils/Dates.h"
#include "utils/Program.h"
#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <thread>

namespace {
struct LogFile {
    Path path;
    std::ofstream writer;
};
PerRun<LogFile> current;
// Taken while statics are initialized, which therefore has to happen on the main thread.
const std::thread::id mainThread = std::this_thread::get_id();

// What a phone says on every trip through a tunnel.
constexpr std::string_view noise[] = { "Request timeout", "Unknown Error", "Cannot resolve destination host",
    "Cannot connect to destination host", "SSL", "No Internet Connection", "HTTP/1.1" };
}

void LogUtils::Log(std::string_view message)
{
    if (isDebugLog)
        WriteLog(LogKind::Log, message);
}

void LogUtils::LogError(std::string_view message, bool containStackTrace)
{
    if (owner && std::this_thread::get_id() != mainThread)
        return WriteLog(LogKind::Error, message); // The main thread, which alone writes the file, receives it.
    // Goes out as LogKind::Log, which LogToFile drops, so the error is not filed twice where
    // LogToFile also receives the stage's log.
    Log(message);
    LogToFile(message, containStackTrace ? StackText() : "", LogKind::Error);
}

void LogUtils::LogToFile(std::string_view condition, std::string_view stackTrace, LogKind kind)
{
    // A match anywhere is enough: a long message that merely mentions SSL is left out too.
    const auto isIn = [&](std::string_view text) { return condition.find(text) != condition.npos; };
    if (condition.empty() || std::ranges::any_of(noise, isIn))
        return;
    if (kind != LogKind::Error && kind != LogKind::Exception)
        return;

    // Has to come before the look at the path, which stays empty until this makes a file, and for
    // good without an owner.
    RefreshOrCreateFile();
    if (current->path.empty())
        return;
    current->writer << fmt::format(
        "\n{}  ErrorType:{}\n{}\n", TextOf(Now()), kind == LogKind::Error ? "Error" : "Exception", condition);
    if (!stackTrace.empty())
        current->writer << stackTrace << '\n';
    current->writer.flush(); // a crash may follow
    // Log and not LogError, which would lead back here and fail again without end.
    if (!current->writer)
        Log("创建日志文件失败！原因：" + current->path);
}

void LogUtils::RefreshOrCreateFile()
{
    if (!owner)
        return;
    const Owner now = owner();
    std::error_code failure;

    if (current->path.empty()
        || !std::filesystem::exists(current->path, failure)) { // cleaning up may take the file away
        std::filesystem::create_directories(now.folder, failure);
        const Path file = fmt::format("{}/{}_{}_{}_v-{}_{}.log", now.folder, now.userId, now.device, now.channel,
            now.version, MiscUtils::GetTimeStampByDateTime(Now()));
        // If opening fails, the path is set but no file exists, so the next error tries again with
        // a new name.
        current = LogFile { file, std::ofstream(file, std::ios::binary) };
        return;
    }

    const std::filesystem::path file = current->path;
    const std::string name = file.filename();
    // A leading underscore means that the user's id was empty when the file was made. With the id
    // 42, "_phone_….log" becomes "42_phone_….log".
    if (!name.starts_with('_') || now.userId.empty())
        return;
    const Path named = file.parent_path() / (now.userId + name);
    std::filesystem::rename(file, named, failure); // the open writer goes along
    // After a failed renaming the old path still holds, and the next error tries once more.
    if (!failure)
        current->path = named;
}

const Path& LogUtils::CurrentFile() { return current->path; }

CALLS(LogUtils::AssertUnreachable, LogUtils::LogToFile, LogUtils::RefreshOrCreateFile, LogUtils::CurrentFile)
static const HotModule::Word words[] = {
    { "LogUtils.Log", [](LuaText message) { LogUtils::Log(message.text); } },
    { "LogUtils.LogError",
        [](LuaText message, bool containStackTrace) { LogUtils::LogError(message.text, containStackTrace); } },
};
