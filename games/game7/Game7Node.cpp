#include "games/game7/Game7Node.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Tween.h"

COMPONENT(Game7Node, SingleGameBase)

static void CheckRound(const Game7Round& round, const TableCheck&)
{
    constexpr int fewest = 2, most = 6; // numerals, and colours
    WantBetween("palaceCount", round.palaceCount, fewest, most);
    Want(round.knownCount < round.palaceCount * round.palaceCount, "knownCount leaves nothing to fill in");
    WantBetween("steps", round.steps, 1, 2);
}
static const Table rounds { "Game7_*PassConfig", ColumnsOf<Game7Round>(), CheckEach<Game7Round, CheckRound> };

void Game7Node::InitGameDataAndPnl()
{
    HOTFIX();
    gamePnl->onWon.Add<&Game7Node::OnWon>(this);
}

void Game7Node::LoadRoundScene()
{
    HOTFIX();
    gamePnl->Controller.CreateGame(Round(), gamePnl->isRandom);
    constexpr bool hasLines = true; // Not every child can tell the pale colours apart.
    gamePnl->CreateMap(hasLines);
}

// It comes from the right and leaves to the left.
void Game7Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    const auto slide = [=, this] {
        constexpr float far = 1800, swing = 150;
        const float quick = isEnter ? 0.35f : 0.25f, slow = isEnter ? 0.2f : 0.15f;
        PlayBeside("GameEnterOrExit");
        gamePnl->object->SetAt({ isEnter ? far : 0, 0 });
        const Tween way = isEnter
            ? Sequence(MoveTo(gamePnl, { -swing, 0 }, quick).From(Vec2 { far, 0 }), MoveTo(gamePnl, {}, slow))
            : Sequence(MoveTo(gamePnl, { swing, 0 }, slow), MoveTo(gamePnl, { -far, 0 }, quick));
        way.Then(this, [=, this] {
            if (isEnter)
                gamePnl->PlayItemAnim();
            callback();
        });
    };
    if (isEnter || isRoundSuccess)
        return slide();
    gamePnl->Interactable = false;
    WrongCa->lastEndAction.Set(this, slide);
    WrongCa->object->SetActive(true);
}

void Game7Node::RoundStart()
{
    HOTFIX();
    gamePnl->Interactable = true;
}

Ref<Object> Game7Node::NextPiece()
{
    HOTFIX();
    return gamePnl->Next();
}

void Game7Node::OnWon()
{
    HOTFIX();
    LetFinish(gamePnl->Celebrate("GameVoice_0" + std::to_string(Random::Between(1, 4)))); // It begins with the chime.
    RightAction(1, -1);
}

std::string Game7Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(Round().palaceCount * Round().palaceCount - Round().knownCount));
}
