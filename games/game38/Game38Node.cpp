#include "games/game38/Game38Node.h"
#include "framework/AudioManager.h"
#include "games/framework/BriefTeach.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/HotFix.h"
#include "widgets/UiEventListener.h"
#include <algorithm>

COMPONENT(Game38Node, SingleGameBase)

static void CheckRound(const Game38Round& round, const TableCheck&)
{
    constexpr int kinds = 36; // of goods; smaller ones than these nobody could tap
    WantBetween("groupCount", round.groupCount, 1, 5);
    WantBetween("groupNum", round.groupNum, 1, std::min(9, kinds / round.groupCount));
    WantBetween(
        "goodsCount", round.goodsCount, 1, std::min(round.groupCount * round.groupNum, Game38Controller::mostKinds));
    WantBetween("allGoods", round.allGoods, round.goodsCount, round.goodsCount * Game38Controller::most);
}
static const Table rounds { "Game38_*PassConfig", ColumnsOf<Game38Round>(), CheckEach<Game38Round, CheckRound> };

static bool IsSilent()
{
    const Ref<AudioManager> audio = AudioManager::Instance();
    return audio->GetSoundMute() || audio->GetSoundVolume() <= 0;
}

void Game38Node::InitGameDataAndPnl()
{
    HOTFIX();
    board->SetRules(rules);
    UiEventListener::Get(checkButton)->onClick.Add(this, [this](Ref<Object>) {
        if (Interactable && !rules.IsEmpty())
            Start(Check());
    });
    UiEventListener::Get(ask)->onClick.Add(this, [this](Ref<Object>) {
        if (Interactable)
            IsSilent() ? SaySentence() : SayAdded();
    });
}

void Game38Node::LoadRoundScene()
{
    HOTFIX();
    rules.Draw(Round(), board->KindCount());
    board->Show(Round().groupCount);
}

void Game38Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter) {
        Start(Appear(std::move(callback)));
        return;
    }
    Stop(saying);
    board->isInput = false;
    shopList->Close(std::move(callback));
    ShowSentence();
}

void Game38Node::RoundStart()
{
    HOTFIX();
    saying = Start(SayList());
}

Routine Game38Node::Appear(std::function<void()> callback)
{
    HOTFIX_ROUTINE(callback);
    WAIT(WaitWhileRoundTipsExisting());
    WAIT(Seconds(board->Appear()));
    callback();
}

std::vector<std::string> Game38Node::Added()
{
    HOTFIX();
    std::vector<std::string> lines { "game38_first" };
    for (const int good : rules.list)
        std::ranges::copy(board->VoicesOf(good), std::back_inserter(lines));
    return lines;
}

Ref<Object> Game38Node::NextPiece()
{
    HOTFIX();
    return rules.IsEmpty() ? Ref<Object>() : checkButton;
}

void Game38Node::ShowSentence(bool isShown)
{
    if (gameRoot->briefTeach)
        gameRoot->briefTeach->object->SetActive(isShown && !gameRoot->IsEnableFailure());
}

void Game38Node::SaySentence()
{
    HOTFIX();
    if (IsSilent() && Interactable)
        saying = Start(SayList());
    else
        SingleGameBase::SaySentence();
}

// Only who has heard all may buy. Where nothing can be heard, it is shown.
Routine Game38Node::SayList()
{
    HOTFIX_ROUTINE();
    Interactable = board->isInput = false;
    if (IsSilent()) {
        Hush();
        PauseTimer();
        ShowSentence(false);
        WAIT(shopList->Show(board, rules.List()));
        ShowSentence();
        ContinueTimer();
    } else {
        if (!IsSpeaking()) // At the beginning the list comes with the game's sentence.
            SayAdded();
        WAIT(WaitForSentence());
    }
    Interactable = board->isInput = true;
}

Routine Game38Node::Check()
{
    HOTFIX_ROUTINE();
    Interactable = board->isInput = false;
    ShowSentence(false); // It would lie over the list.
    PauseTimer();        // What was bought in time counts.
    const std::vector<Game38Controller::Line> bought = rules.Check(), missing = rules.Missing();
    const auto right = std::ranges::count(bought, true, &Game38Controller::Line::isRight);
    const bool isRight = right == std::ssize(bought);
    if (isRight)
        KeepWin();
    if (isRight && missing.empty())
        Praise();
    WAIT(shopList->Check(board, bought, missing));
    ContinueTimer();
    if (isRight) {
        wanted += int(rules.list.size());
        RightAction(int(right), -1); // The list stays until the board leaves.
        co_return;
    }
    shopList->Close([] {});
    ShowSentence();
    Comfort();
    WrongAction(1, -1);
    InRound(1, [this] { // another list, if the game goes on
        LoadRoundScene();
        InRound(board->Appear(), [this] { RoundStart(); });
    });
}

// ---- The result ----

// A part of a list is right, but stars are for who brings most of it.
int Game38Node::GetStarCount(float time, int rightCount, int wrongCount)
{
    HOTFIX(time, rightCount, wrongCount);
    const int stars = SingleGameBase::GetStarCount(time, rightCount, wrongCount);
    if (gameRoot->IsEnableFailure())
        return stars;
    const int most = rightCount * 5 >= wanted * 4 ? 3 : rightCount * 2 >= wanted ? 2 : 1;
    return std::min(stars, most);
}

// Each good that was forgotten takes away the points of one that was not: so nobody wins who only buys the first.
float Game38Node::GetCurrentScoreDiffByRight(int resultCount, int targetItemId)
{
    HOTFIX(resultCount, targetItemId);
    const int missing = int(rules.list.size()) - resultCount;
    return GetRightActionScore(targetItemId) * float(std::max(resultCount - missing, 0));
}
