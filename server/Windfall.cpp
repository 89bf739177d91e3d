#include "server/Windfall.h"
#include "server/rules/Account.h"
#include "server/rules/Plan.h"

namespace server {

static void FinishNextDay(Call& call)
{
    const Course plan(call, Course::plan);
    const int last = plan.LastDay(), day = !last || plan.IsOver(last) ? last + 1 : last;
    protocol::Task task;
    FillTask(call, day, task); // opens it
    for (const Course::Place& place : plan.Places(day))
        FinishPlace(call, place.id, true, 3);
    plan.MarkReported(day);
    call.Keep("action/26/", "1"); // The first day's film was seen.
    CloseDay(call, day);
}

void Give(Call& call, const Windfall& windfall)
{
    call.store.Run("UPDATE user SET gold = gold + ?, luckyCoin = luckyCoin + ? WHERE id = ?",
        { windfall.coins, windfall.luckyCoins, call.User() });
    for (const int item : windfall.items)
        GiveItem(call, item);
    constexpr int64_t day = 24 * 3600 * 1000;
    const int64_t today = call.now;
    for (int ago = windfall.days; ago > 0; --ago) {
        call.now = today - ago * day;
        FinishNextDay(call);
    }
    call.now = today;
}

}
