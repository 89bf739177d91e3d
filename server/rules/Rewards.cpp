// The home page's state, the daily sign-in, the lucky draws, and the shop.
#include "server/rules/Account.h"
#include "server/rules/Plan.h"

namespace server {

using namespace protocol;

namespace {

// After the seventh day a new run begins on the next date.
SignPageStatus SignStatusOf(const Call& call)
{
    int done = static_cast<int>(NumberIn(call.Note("signDays")));
    const bool isSigned = call.Note("signDate") == DateOf(call.now);
    // The run is only reset once the date has changed, so on the seventh day itself the page still
    // shows 7 of 7. A missed date does not break the run: the kept date is only compared with
    // today.
    if (done >= 7 && !isSigned)
        done = 0;
    SignPageStatus status;
    status.set_finishsignday(done);
    // Equal numbers mean that today's sign-in is taken, and SignIn relies on that. With three days
    // done, it says 3 and 4 before signing in, and 4 and 4 after it.
    status.set_enablesignday(isSigned ? done : done + 1);
    return status;
}

ErrorCode TellPage(Call& call)
{
    RequestPageStatus_S2C& answer = *call.answer.mutable_requestpagestatus();
    if (call.request.requestpagestatus().page() == SIGN_PAGE) {
        *answer.mutable_sps() = SignStatusOf(call);
        return fine;
    }
    HomePageStatus& home = *answer.mutable_hps();
    home.set_taskday(CurrentDay(call));
    // This also deals the day's games if the day has not been opened yet, so it must come before
    // the loop that reads the items.
    FillTask(call, home.taskday(), *home.mutable_task());
    for (const TaskItem& item : home.task().items())
        home.add_recommendgames(item.gameid());
    home.set_sumtaskday(call.facts.planDays);
    RecommendSurvey(call, *home.mutable_recommendsurvey());
    return fine;
}

ErrorCode SignIn(Call& call)
{
    const SignPageStatus status = SignStatusOf(call);
    if (status.finishsignday() == status.enablesignday())
        return ERROR_REPEATEDLY_SIGNIN;
    // The days done before this one serve as the index, 0 to 6: the first day takes gift 0, the
    // seventh gift 6. The list must hold seven gifts, or at() throws.
    Give(call, call.facts.signGifts.at(status.finishsignday()));
    // Both notes belong together: the date blocks a second sign-in today and also fulfils the coin
    // task for signing in, while the count picks the next gift.
    call.Keep("signDays", std::to_string(status.enablesignday()));
    call.Keep("signDate", DateOf(call.now));
    return fine;
}

// Never a thing that the child has already.
const Facts::Prize& DrawPrize(const Call& call)
{
    std::vector<const Facts::Prize*> offered;
    int weights = 0;
    for (const Facts::Prize& prize : call.facts.prizes) {
        // Prizes without an item can be won again and again. What is left out here adds no weight
        // either, so the others share its chance in proportion.
        if (prize.gift.item && Owns(call, prize.gift.item))
            continue;
        offered.push_back(&prize);
        weights += prize.weight;
    }
    int drawn = call.Draw(weights);
    // Walks along the weights until the drawn number is used up. With weights 5, 3 and 2, a draw
    // of 6 leaves 1 after the first prize and -2 after the second, which wins. This needs a draw
    // below the sum and at least one prize on offer.
    return **std::ranges::find_if(offered, [&](const Facts::Prize* prize) { return (drawn -= prize->weight) < 0; });
}

ErrorCode DrawPrizes(Call& call)
{
    RequestUserLottery_S2C& answer = *call.answer.mutable_requestuserlottery();
    const int64_t times = call.request.requestuserlottery().lotterytimes();
    if (times != 1 && times != 5)
        return ERROR_PARAM_ERROR;
    // Nobody sees what was won and draws anew so soon: the same request has arrived twice.
    constexpr int64_t soon = 2000;
    call.store.Each("SELECT prize FROM prize WHERE user = ? AND time BETWEEN ? AND ? ORDER BY id",
        { call.User(), call.now - soon, call.now },
        [&](const Row& row) { answer.add_prizeinfo()->set_prizeid(row.Text(0)); });
    // The repeated request gets the same prizes in the same order and pays nothing. The count must
    // match: five draws right after a single one are a new request.
    if (answer.prizeinfo_size() == times) {
        answer.set_luckcoin(static_cast<int>(AccountOf(call).luckycoin()));
        return fine;
    }
    // Otherwise the prizes found above would be listed again before the new ones.
    answer.clear_prizeinfo();

    const int price = times == 1 ? 5 : 20;
    // Check and payment are one statement: with too few coins no row changes, and nothing is
    // drawn.
    call.store.Run(
        "UPDATE user SET luckyCoin = luckyCoin - ?1 WHERE id = ?2 AND luckyCoin >= ?1", { price, call.User() });
    if (!call.store.Changes())
        return ERROR_USER_LUCK_COIN_IS_NOT_ENOUGH;

    for (int i = 0; i < times; ++i) {
        const Facts::Prize& prize = DrawPrize(call);
        // Given before the next draw, so that DrawPrize sees it as owned and five draws cannot
        // bring the same item twice.
        Give(call, prize.gift);
        call.store.Run("INSERT INTO prize(user, prize, time) VALUES(?, ?, ?)", { call.User(), prize.id, call.now });
        answer.add_prizeinfo()->set_prizeid(prize.id);
    }
    // Read only now, as the prizes themselves may have brought lucky coins.
    answer.set_luckcoin(static_cast<int>(AccountOf(call).luckycoin()));
    return fine;
}

ErrorCode TellPrizes(Call& call)
{
    // Sorted by id, since the five prizes of one request share the same time.
    call.store.Each(
        "SELECT prize, time FROM prize WHERE user = ? ORDER BY id DESC", { call.User() }, [&](const Row& row) {
            UserHistoryPrize& prize = *call.answer.mutable_requestuserhistoryprizerecord()->add_userhistoryprize();
            prize.set_prizeid(row.Text(0));
            prize.set_wintime(DateTimeOf(row.Number(1)));
        });
    return fine;
}

// A day of training, and signing in: both can be done anew each day.
TaskStatusEnum StatusOf(const Call& call, const Facts::CoinTask& task)
{
    const std::string today = DateOf(call.now);
    // Asked first, because a task that is paid still counts as done today. An older date does not
    // match, which opens the task again.
    if (call.Note("coinTask/" + std::to_string(task.id)) == today)
        return GET_REWORDS;
    // Task 1002 looks for a plan day finished today; every other id counts as signing in.
    const bool isDone = task.id == 1002 ? today
            == DateOf(call.store.Number("SELECT MAX(finished) FROM day WHERE user = ? AND course = 0", { call.User() }))
                                        : today == call.Note("signDate");
    return isDone ? FINISHED : UNFINISHED;
}

ErrorCode TellCoinTasks(Call& call)
{
    for (const Facts::CoinTask& known : call.facts.coinTasks) {
        UserBlindBoxesTask& task = *call.answer.mutable_requestuserblindboxestasklist()->add_userblindboxestask();
        task.set_taskid(known.id);
        task.set_taskstatus(StatusOf(call, known));
        task.set_tasktype(INVITE_NEW_USER);
        task.set_getrewards(std::to_string(known.coins));
        task.set_invitenum("0");
    }
    return fine;
}

ErrorCode PayCoinTask(Call& call)
{
    const int id = call.request.requestuserblindboxestaskfinishgetrewards().taskid();
    const auto task = std::ranges::find(call.facts.coinTasks, id, &Facts::CoinTask::id);
    if (task == call.facts.coinTasks.end())
        return ERROR_TASK_NULL;
    switch (StatusOf(call, *task)) {
    case UNFINISHED:
        return ERROR_TASK_PLAY_DISABLE;
    case GET_REWORDS:
        return ERROR_TASK_COMPLETED;
    case FINISHED:
        break;
    }
    Give(call, { .luckyCoins = task->coins });
    // From here on StatusOf answers GET_REWORDS until the date changes, so a second request today
    // is refused.
    call.Keep("coinTask/" + std::to_string(id), DateOf(call.now));
    return fine;
}

ErrorCode TellOwned(Call& call)
{
    call.store.Each("SELECT item FROM owned WHERE user = ? ORDER BY item", { call.User() },
        [&](const Row& row) { call.answer.mutable_requestfinishbuysku()->add_skuid(static_cast<int>(row.Number(0))); });
    return fine;
}

ErrorCode Buy(Call& call)
{
    const int id = call.request.requestbuysku().skuid();
    const auto item = std::ranges::find(call.facts.items, id, &Facts::Item::id);
    // What is not for sale gets the same answer as an unknown id, though it can still be given as
    // a gift.
    if (item == call.facts.items.end() || !item->isForSale)
        return ERROR_WALLET_SKU_ERROR;
    if (!GiveItem(call, id))
        return ERROR_WALLET_SKU_FINISH_BUY;
    call.store.Run("UPDATE user SET gold = gold - ?1 WHERE id = ?2 AND gold >= ?1", { item->price, call.User() });
    if (!call.store.Changes())
        return ERROR_WALLET_GOLD_NOT_ENOUGH;
    call.answer.mutable_requestbuysku()->set_skuid(id);
    call.answer.mutable_requestbuysku()->set_payment(PAY_5);
    return fine;
}

ErrorCode Refresh(Call& call)
{
    const SignPageStatus status = SignStatusOf(call);
    const int64_t gold = AccountOf(call).gold();
    for (const int cache : call.request.requestrefreshclientcache().caches()) {
        RefreshData& data = *call.answer.mutable_requestrefreshclientcache()->add_datas();
        data.set_caches(CACHE_TYPE(cache));
        // Whatever is neither the gold nor the days signed is answered with the day that can be
        // signed.
        data.set_result(std::to_string(cache == CACHE_TYPE_GOLD_NUM ? gold
                : cache == CACHE_TYPE_FINISH_SIGN_DAY               ? status.finishsignday()
                                                                    : status.enablesignday()));
    }
    return fine;
}

const Rule rules[] = {
    { REQUEST_PAGE_STATUS_C2S, TellPage },
    { REQUEST_USER_SIGNIN_C2S, SignIn },
    { REQUEST_USER_LOTTERY_C2S, DrawPrizes },
    { REQUEST_USER_HISTORY_PRIZE_RECORD_C2S, TellPrizes },
    { REQUEST_USER_BLIND_BOXES_TASK_LIST_C2S, TellCoinTasks },
    { REQUEST_USER_BLIND_BOXES_TASK_FINISH_GET_REWARDS_C2S, PayCoinTask },
    { REQUEST_FINISH_BUY_SKU_C2S, TellOwned },
    { REQUEST_BUY_SKU_C2S, Buy },
    { REQUEST_REFRESH_CLIENT_CACHE_C2S, Refresh },
};

}

void Give(const Call& call, const Facts::Gift& gift)
{
    // GiveItem also returns false for item 0, so the item is checked first: a gift of coins alone
    // would otherwise pay goldIfOwned.
    const bool isOwned = gift.item && !GiveItem(call, gift.item); // Nobody is given the same thing twice.
    // goldIfOwned replaces the gift's gold and is not added to it; the lucky coins come either
    // way.
    call.store.Run("UPDATE user SET gold = gold + ?, luckyCoin = luckyCoin + ? WHERE id = ?",
        { isOwned ? gift.goldIfOwned : gift.gold, gift.luckyCoins, call.User() });
}

bool Owns(const Call& call, int item)
{
    return call.store.Number("SELECT COUNT(*) FROM owned WHERE user = ? AND item = ?", { call.User(), item });
}

bool GiveItem(const Call& call, int item)
{
    if (!item)
        return false;
    // A row that is already there is left alone and counts as no change. Changes() speaks of the
    // latest statement, so nothing may run between the two.
    call.store.Run("INSERT OR IGNORE INTO owned VALUES(?, ?)", { call.User(), item });
    return call.store.Changes();
}

}
