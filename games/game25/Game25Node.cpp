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
    shop->onChanged.Add<&Game25Node::Judge>(this);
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

void Game25Node::RoundStart()
{
    HOTFIX();
    shop->ShowMoney(); // It came with the article, unless a module has dealt.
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
    PlayBeside("GameClick");
    shop->rules.Toggle(piece);
    shop->ShowSelection();
    Judge();
}

void Game25Node::Judge()
{
    HOTFIX();
    if (!Interactable)
        return;
    if (shop->rules.CurrentPrice == shop->rules.TargetPrice)
        Victory();
    else if (shop->rules.CurrentPrice > shop->rules.TargetPrice)
        Defeat();
    else if (NeedsHelp())
        ShowNext(); // From piece to piece, until it is paid.
}

// Who paid too much again and again has been told so often enough.
bool Game25Node::NeedsHelp() const
{
    constexpr int patience = 3;
    return tooMuch >= patience;
}

void Game25Node::Victory()
{
    HOTFIX();
    tooMuch = 0;
    ShowRight(shop->plate);
    shop->Cheer();
    LetFinish(0.8f);
    Praise();
    RightAction(1, -1);
}

void Game25Node::Defeat()
{
    HOTFIX();
    ++tooMuch;
    const auto helps = [this] {
        if (NeedsHelp())
            ShowNext();
    };
    if (Round().refreshType) {
        constexpr float looking = 1; // The child sees what was too much, and then what comes next.
        ShowWrong(shop->plate);
        Interactable = false;
        InRound(looking, [this, helps] {
            shop->RideOut([this, helps] {
                LoadRoundScene();
                shop->RideIn([this, helps] {
                    Interactable = gameRoot->curGameState == SingleGameStatu::GamePlaying;
                    helps();
                });
            });
        });
    } else {
        ShowWrong(shop->plate, [this, helps] {
            shop->rules.GiveBack();
            shop->ShowSelection();
            helps();
        });
    }
    if (!NeedsHelp())
        PlayTempSound("Game25TooMuch"); // It begins with the low note.
    WrongAction(1, -1);
}
