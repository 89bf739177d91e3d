/*
 * Plays the tutorial on one given board: the bombs are seen, they hide and the board turns as far
 * as the level asks, and at last the child draws. The steps share the board through Tutorial() and
 * Map(), so each finds it as the one before left it. In the last step a demonstration and the
 * child take turns at the same path, and only a path without bombs leads on.
 */
#include "games/game22/Game22Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/FreeLevels.h"
#include "games/framework/MapFlip.h"
#include "games/framework/SingleGameManager.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"

COMPONENT(Game22Teaching, BaseTeaching)
COMPONENT(Game22Step, BaseTeachingStep)
COMPONENT(Game22Step1, Game22Step)
COMPONENT(Game22Step2, Game22Step)
COMPONENT(Game22Step3, Game22Step)
COMPONENT(Game22Step4, Game22Step)

void Game22Teaching::Started()
{
    HOTFIX();
    // The board gets its cells before the base class goes on, as the steps work on them.
    map->ShowMap(1, mapData);
    BaseTeaching::Started();
}

int Game22Teaching::Level() const
{
    HOTFIX();
    const SingleGameManager& games = SingleGameManager::Instance();
    // Opened from the ready screen, it is for the level after the highest one won: 6 won gives 7,
    // the first at which the board turns here.
    return games.isOpenTeachingFromGameReady ? FreeLevels::Won(games.gameId).historyMaxLevel + 1 : games.level;
}

void Game22Step1::Started()
{
    HOTFIX();
    constexpr float coming = 0.6f, looking = 1;
    Init(true);
    Execute(coming, [this] {
        Map().ShowBombs();
        Execute(Say("Game22_1") + looking, [this] { Next(); });
    });
}

// Levels below 7 see no turn, 7 to 14 a quarter turn, and those from 15 on a flip as well.
static constexpr int flipsFrom = 15;

void Game22Step2::Started()
{
    HOTFIX();
    constexpr int turnsFrom = 7;
    Map().HideBombs();
    if (Tutorial().Level() < turnsFrom)
        return Next();
    Init(true, [this] { // Who taps on still sees it turn.
        constexpr float quick = 0.4f;
        // The running turn is stopped first, or it would pull against the quick one. Scale and
        // angle then go to their end values from wherever they were left.
        Tween::StopAll(*Map().object);
        ScaleTo(Map().object, 1, quick);
        TurnTo(Map().object, Tutorial().Level() < flipsFrom ? Vec3 { 0, 0, -90 } : Vec3 { 0, 180, -90 }, quick);
        Next();
    });
    StartRoutine(Turn());
}

Routine Game22Step2::Turn()
{
    constexpr float pause = 0.5f;
    // The turn begins halfway through the sentence.
    WAIT(Seconds(Say("Game22_2") / 2));
    WAIT(FlipMap(Map().object, MapFlipType::ClockwiseRotate));
    WAIT(Seconds(pause));
    if (Tutorial().Level() >= flipsFrom) {
        WAIT(FlipMap(Map().object, MapFlipType::HorizontalFlip));
        WAIT(Seconds(pause));
    }
    Next();
}

void Game22Step3::Started()
{
    HOTFIX();
    SayThen("Game22_3");
}

void Game22Step4::Started()
{
    HOTFIX();
    trigger->SetActive(false); // It lies over the board.
    Map().onChanged.Add<&Game22Step4::OnChanged>(this);
    Map().onComplete.Add<&Game22Step4::OnComplete>(this);
    Map().SetIsPlaying(true);
    Say("Game22_4");
    demonstration = StartRoutine(Demonstrate());
}

Routine Game22Step4::Demonstrate()
{
    constexpr float step = 0.5f, rest = 1;
    const std::vector<int>& way = Tutorial().way;
    for (;;) {
        hand->SetWorldAt(Map().PlaceOf(way.front()));
        hand->SetActive(true);
        // The hand already stands on the first cell, so the first move is a rest of half a second.
        // The path grows only when the hand has arrived.
        for (size_t i = 0; i < way.size(); ++i) {
            WAIT(MoveWorldTo(hand, Map().PlaceOf(way[i]), step));
            Map().Draw({ way.begin(), way.begin() + long(i) + 1 });
        }
        WAIT(Seconds(rest));
        hand->SetActive(false);
        Map().Draw({});
        WAIT(Seconds(rest));
    }
}

// The child draws, or has let go too early.
void Game22Step4::OnChanged()
{
    HOTFIX();
    // Stopped in both cases, so that two demonstrations do not draw at once when a new one starts
    // below.
    StopRoutine(demonstration);
    hand->SetActive(false);
    if (Map().Controller.selectItems.empty())
        demonstration = StartRoutine(Demonstrate());
}

void Game22Step4::OnComplete()
{
    HOTFIX();
    const bool isSafe = Map().Controller.BombsOnPath() == 0;
    AudioManager::PlayCommon(isSafe ? "GameRight" : "GameWrong");
    Liangliang::Near(*object)->Feel(isSafe ? Mood::Glad : Mood::Sorry);
    if (isSafe)
        return (void)Execute(Map().ShowRight(), [this] { teaching->OpenSettle(); });
    // The bombs stay in view for as long as ShowWrong takes. The path is then emptied, so
    // OnChanged finds no cells and starts the demonstration again.
    Execute(Map().ShowWrong(), [this] {
        Map().HideBombs();
        Map().Draw({});
        Map().SetIsPlaying(true);
        OnChanged();
    });
}
