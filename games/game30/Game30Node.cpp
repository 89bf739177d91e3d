/*
 * Ties the sea to the rounds of a game. A round lays out the sea, shows its pieces, and lets the
 * submarine arrive before anything can be touched; the map then reports stings as wrong actions
 * and the last star as the right one. The exit runs when the round's scene leaves, except after a
 * won last round, where it has already begun.
 */
#include "games/game30/Game30Node.h"

COMPONENT(Game30Node, SingleGameBase)

static void CheckRound(const Game30Round& round, const TableCheck&)
{
    WantBetween("starNum", round.starNum, 1, 20);
    WantBetween("bombNum", round.bombNum, 0, 12);
    WantBetween("bombSpeed", round.bombSpeed, 0, 1000);
    WantBetween("bombStartSpeed", round.bombStartSpeed, 0, 1000);
}
static const Table rounds { "Game30_*PassConfig", ColumnsOf<Game30Round>(), CheckEach<Game30Round, CheckRound> };

void Game30Node::InitGameDataAndPnl()
{
    HOTFIX();
    map->onHit.Add(this, [this] { WrongAction(1, -1); });
    map->onDone.Add(this, [this] {
        constexpr float eaten = 0.4f, leaving = 1;
        Interactable = false;
        PlayTempSound("GameVoice_09"); // It begins with the chime.
        LetFinish(eaten);
        // The time to finish grows here from 0.4 to 1.4 seconds, to hold the exit too.
        if (IsLastRound()) { // It leaves while the child still watches.
            After(eaten, [this] { map->PlayExitAnim(); });
            LetFinish(eaten + leaving);
        }
        RightAction(1, -1);
    });
}

void Game30Node::LoadRoundScene()
{
    HOTFIX();
    constexpr float sentence = 150; // lies below the bar
    map->Init(Round(), SafeAreaYMax() - sentence);
}

void Game30Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter) {
        DepthValue += Round().bombNum;
        map->ShowStars();
        map->ShowBombs();
        return callback();
    }
    // Otherwise the waiting routine could still set `isPlaying` while the submarine leaves.
    Stop(arriving); // The time may end at any moment.
    // onDone has started the exit by itself; a second one would begin anew from halfway.
    if (isRoundSuccess && IsLastRound())
        return callback();
    map->PlayExitAnim(std::move(callback));
}

void Game30Node::RoundStart()
{
    HOTFIX();
    arriving = Start(Arrive());
}

Ref<Object> Game30Node::NextPiece()
{
    HOTFIX();
    return map->NextStar();
}

std::string Game30Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(DepthValue));
}

Routine Game30Node::Arrive()
{
    HOTFIX_ROUTINE();
    constexpr float looking = 1.2f; // where the stars are
    Interactable = false;
    WAIT(Seconds(looking));
    WAIT(map->Arrive());
    map->isPlaying = Interactable = true;
}
