#include "net/ServerTimeManager.h"
#include "net/MessageProcessor.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/Script.h"

namespace {
struct Origin {
    DateTime time;
    double real; // when that was
};
PerRun<std::optional<Origin>> origin;
}

void ServerTimeManager::RequestServerTime(std::function<void()> success)
{
    HOTFIX_STATIC(success);
    MessageProcessor::RequestServerTime(Scene::Root(), [success = std::move(success)](const auto&) {
        if (success)
            success();
    });
}

void ServerTimeManager::Set(int64_t milliseconds)
{
    HOTFIX_STATIC(milliseconds);
    origin =
        Origin { milliseconds ? MiscUtils::TimestampInMillisecondsToDateTime(milliseconds) : ::Now(), Clock::real };
}

bool ServerTimeManager::IsKnown() { return origin->has_value(); }

DateTime ServerTimeManager::Now()
{
    HOTFIX_STATIC();
    if (!*origin) {
        WriteLog(LogKind::Warning, "_originServerTime is not initialized. Using DateTime.Now as fallback.");
        return ::Now();
    }
    return (*origin)->time
        + std::chrono::duration_cast<Ticks>(std::chrono::duration<double>(Clock::real - (*origin)->real));
}

DateTime ServerTimeManager::Today() { return std::chrono::floor<std::chrono::days>(Now()); }

int64_t ServerTimeManager::GetServerTimestamp()
{
    HOTFIX_STATIC();
    return MiscUtils::DateTimeToTimestampInSeconds(Now());
}

CALLS(ServerTimeManager::RequestServerTime, ServerTimeManager::IsKnown, ServerTimeManager::Now,
    ServerTimeManager::Today, ServerTimeManager::GetServerTimestamp)
