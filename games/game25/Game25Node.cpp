#include "games/game25/Game25Node.h"
#include "games/framework/SingleGameRootNode.h"
#include <algorithm>

COMPONENT(Game25Node, SingleGameBase)

static void CheckRound(const Game25Round& round, const TableCheck&)
{
    constexpr int places = 9;
    const int fitting = std::max(round.fitCount, round.fitDecimal);
    WantBetween("fitCount", fitting, 1, places);
    WantBetween("interferentCount", round.interferentCount, 0, places - fitting);
    Game25Controller shop;
    shop.Deal(round);
    WantBetween("minPrice and maxPrice", shop.TargetPrice, round.minPrice, round.maxPrice);
}
static const Table rounds { "Game25_*PassConfig", ColumnsOf<Game25Round>(), CheckEach<Game25Round, CheckRound> };

void Game25Node::InitGameDataAndPnl()
{
    HOTFIX();
    shop->onTapped.Add<&Game25Node::OnTapped>(this);
}

void Game25Node::LoadRoundScene()
{
    HOTFIX();
    shop->rules.Deal(Round());
    shop->Offer();
}

void Game25Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    PlayBeside("GameEnterOrExit");
    if (!isEnter) // What was bought last stays to be seen.
        return IsLastRound() ? callback() : shop->RideOut(std::move(callback));
    shop->RideIn(std::move(callback));
    Start(ExplainCoins());
}

// What the game wants is said first, and stands in the bubble again afterwards.
Routine Game25Node::ExplainCoins()
{
    HOTFIX_ROUTINE();
    WAIT(While([this] { return IsSpeaking(); }));
    const std::vector<int>& values = shop->rules.FaceValues;
    if (std::ranges::find(values, 50) != values.end())
        Explain("Game25Coins", "30021025040", [] { return true; });
}

Ref<Object> Game25Node::NextPiece()
{
    HOTFIX();
    return shop->Next();
}

std::string Game25Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(Round().fitCount + Round().interferentCount));
}

// ---- Paying ----

void Game25Node::OnTapped(int piece)
{
    HOTFIX(piece);
    if (!Interactable)
        return;
    PlayTempSound("GameClick");
    shop->rules.Toggle(piece);
    shop->ShowSelection();
    if (shop->rules.CurrentPrice == shop->rules.TargetPrice)
        Victory();
    else if (shop->rules.CurrentPrice > shop->rules.TargetPrice)
        Defeat();
}

void Game25Node::Victory()
{
    HOTFIX();
    ShowRight(shop->plate);
    shop->Cheer();
    LetFinish(0.8f);
    Praise();
    RightAction(1, -1);
}

void Game25Node::Defeat()
{
    HOTFIX();
    if (Round().refreshType) {
        constexpr float looking = 1; // The child sees what was too much, and then what comes next.
        ShowWrong(shop->plate);
        Interactable = false;
        InRound(looking, [this] {
            shop->RideOut([this] {
                LoadRoundScene();
                shop->RideIn([this] { Interactable = gameRoot->curGameState == SingleGameStatu::GamePlaying; });
            });
        });
    } else {
        ShowWrong(shop->plate, [this] {
            shop->rules.GiveBack();
            shop->ShowSelection();
        });
    }
    PlayTempSound("Game25TooMuch"); // It begins with the low note.
    WrongAction(1, -1);
}
