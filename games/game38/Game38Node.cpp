#include "games/game38/Game38Node.h"
#include "games/framework/BriefTeach.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/HotFix.h"
#include "widgets/UiEventListener.h"
#include <algorithm>

COMPONENT(Game38Node, SingleGameBase)

static void CheckRound(const Game38Round& round, const TableCheck&)
{
    WantBetween("groupCount", round.groupCount, 1, 4);
    WantBetween("groupNum", round.groupNum, 1, 6);
    WantBetween(
        "goodsCount", round.goodsCount, 1, std::min(round.groupCount * round.groupNum, Game38Controller::mostKinds));
    WantBetween("allGoods", round.allGoods, round.goodsCount, round.goodsCount * Game38Controller::most);
}
static const Table rounds { "Game38_*PassConfig", ColumnsOf<Game38Round>(), CheckEach<Game38Round, CheckRound> };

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
            SayAdded();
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

void Game38Node::ShowSentence() { gameRoot->briefTeach->object->SetActive(!gameRoot->IsEnableFailure()); }

// Only who has heard all may buy.
Routine Game38Node::SayList()
{
    HOTFIX_ROUTINE();
    Interactable = board->isInput = false;
    if (!IsSpeaking()) // At the beginning the list comes with the game's sentence.
        SayAdded();
    WAIT(WaitForSentence());
    Interactable = board->isInput = true;
}

Routine Game38Node::Check()
{
    HOTFIX_ROUTINE();
    Interactable = board->isInput = false;
    gameRoot->briefTeach->object->SetActive(false); // It would lie over the list.
    PauseTimer();                                   // What was bought in time counts.
    const std::vector<Game38Controller::Line> bought = rules.Check();
    const auto right = std::ranges::count(bought, true, &Game38Controller::Line::isRight);
    const bool isRight = right == std::ssize(bought);
    if (isRight)
        Praise();
    WAIT(shopList->Check(board, bought));
    ContinueTimer();
    if (isRight) {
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
