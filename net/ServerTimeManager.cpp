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
    DateTime utc;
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
    origin = Origin { milliseconds ? DateTime(std::chrono::milliseconds(milliseconds)) : UtcNow(), Clock::real };
}

bool ServerTimeManager::IsKnown() { return origin->has_value(); }

static DateTime Utc()
{
    if (!*origin) {
        WriteLog(LogKind::Warning, "_originServerTime is not initialized. Using DateTime.Now as fallback.");
        return UtcNow();
    }
    return (*origin)->utc
        + std::chrono::duration_cast<Ticks>(std::chrono::duration<double>(Clock::real - (*origin)->real));
}

// With the zone's summer time: a new day begins when the clocks of the house say so.
DateTime ServerTimeManager::Now()
{
    HOTFIX_STATIC();
    return ToLocal(Utc());
}

DateTime ServerTimeManager::Today() { return std::chrono::floor<std::chrono::days>(Now()); }

int64_t ServerTimeManager::GetServerTimestamp()
{
    HOTFIX_STATIC();
    const DateTime utc = Utc(); // A module may have moved the day.
    return std::chrono::floor<std::chrono::seconds>((utc + (Now() - ToLocal(utc))).time_since_epoch()).count();
}

static const HotModule::Word told[] = {
    // The time is the first one, and what has passed since the second one.
    { "ConstantUtils.TimeFromServer", [] { return ToLocal(*origin ? (*origin)->utc : UtcNow()); } },
    { "ConstantUtils.BeforeGetServerTime", [] { return *origin ? (*origin)->real : Clock::real; } },
};

CALLS(ServerTimeManager::RequestServerTime, ServerTimeManager::IsKnown, ServerTimeManager::Now,
    ServerTimeManager::Today, ServerTimeManager::GetServerTimestamp, ServerTimeManager::Set)
