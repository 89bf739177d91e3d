#include "games/game11/Game11Node.h"
#include "framework/AudioManager.h"
#include "games/framework/GameMap.h"

COMPONENT(Game11Node, SingleGameBase)

static void CheckRound(const Game11Round& round, const TableCheck& check)
{
    constexpr double widest = 99999; // that a card has room for
    const GameMapModel size = GameMap::SizeIn(check, round.sideLength);
    Want(round.eequidiffer != 0, "eequidiffer 0 makes no sequence");
    WantBetween("startingNumber", round.startingNumber, -widest, widest);
    WantBetween("The last number",
        round.startingNumber + double(round.eequidiffer) * (size.mapRow * size.mapColumn - 1), -widest, widest);
}
static const Table rounds { "Game11_*PassConfig", ColumnsOf<Game11Round>(), CheckEach<Game11Round, CheckRound> };

void Game11Node::InitGameDataAndPnl()
{
    HOTFIX();
    map->onTapped.Add<&Game11Node::OnTapped>(this);
}

void Game11Node::LoadRoundScene()
{
    HOTFIX();
    map->Refresh(Round().sideLength, Round().startingNumber, Round().eequidiffer);
    lantern->Sleep();
}

// ---- A round comes and goes ----

void Game11Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (!isEnter && isRoundSuccess && IsLastRound())
        return callback(); // All stays to be seen.
    const auto move = [this, isEnter, callback = std::move(callback)] {
        PlayBeside("GameEnterOrExit");
        mapCa->lastEndAction.Set(this, callback);
        mapCa->PlayPoint(isEnter ? 0 : 1);
    };
    if (isEnter)
        return move();
    if (isRoundSuccess) // The lantern is awake already.
        return move();
    WrongCa->lastEndAction.Set(this, move);
    WrongCa->object->SetActive(true);
}

void Game11Node::RoundStart()
{
    HOTFIX();
    static constexpr struct {
        int eequidiffer;
        const char *voice, *text;
    } countings[] = {
        { 10, "Game11Tens", "30021011040" },
        { 5, "Game11Fives", "30021011050" },
        { 2, "Game11Twos", "30021011060" },
        { -1, "Game11Back", "30021011070" },
        { -2, "Game11TwosBack", "30021011080" },
        { 3, "Game11Threes", "30021011090" },
        { 4, "Game11Fours", "30021011100" },
        { 7, "Game11Sevens", "30021011110" },
        { -7, "Game11SevensBack", "30021011120" },
    };
    for (const auto& counting : countings)
        if (counting.eequidiffer == Round().eequidiffer)
            Explain(counting.voice, counting.text);
    wrongInRow = 0;
}

Ref<Object> Game11Node::NextPiece()
{
    HOTFIX();
    return map->Next();
}

std::string Game11Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(map->items.size()));
}

// ---- Answers ----

void Game11Node::OnTapped(int card)
{
    HOTFIX(card);
    if (!Interactable)
        return;
    const Ref<Object> tapped = map->items.at(card)->object;
    if (map->Tap(card))
        Right(tapped);
    else
        Wrong(tapped);
}

void Game11Node::Right(Ref<Object> card)
{
    HOTFIX(card);
    wrongInRow = 0;
    ShowRight(card);
    const float progress = map->Rules().Progress();
    constexpr float scale[] = { 1, 1.125f, 1.25f, 1.5f, 1.667f, 2 }; // The notes climb up to the lantern.
    AudioManager::PlayCommon("GameRight", scale[int(progress * 5)]);
    lantern->Warm(progress);
    if (!map->Rules().IsDone())
        return;
    // It wakes while the last number still shines.
    PlayBeside("Shining");
    PlayTempSound("GameVoice_09"); // It begins with the chime.
    lantern->Wake();
    RightCa->object->SetActive(true);
    LetFinish(1);
    RightAction(1, -1);
}

void Game11Node::Wrong(Ref<Object> card)
{
    HOTFIX(card);
    ShowWrong(card);
    if (++wrongInRow > 1) {
        Comfort();
        InRound(0.5f, [this] { ShowNext(); });
    }
    WrongAction(1, -1);
}
