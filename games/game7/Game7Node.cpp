#include "games/game7/Game7Node.h"
#include "stage/Tween.h"

COMPONENT(Game7Node, SingleGameBase)

static const Table rounds { "Game7_*PassConfig", ColumnsOf<Game7Round>() };

void Game7Node::LoadRoundScene()
{
    HOTFIX();
    gamePnl->Controller.CreateGame(Round());
    gamePnl->CreateMap(Round().isGroup);
}

// It comes from the right and leaves to the left.
void Game7Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    constexpr float far = 1800, swing = 150, quick = 0.35f, slow = 0.2f;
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
}

void Game7Node::OnWon()
{
    HOTFIX();
    LetFinish(gamePnl->Celebrate("GameVoice_09")); // It begins with the chime.
    RightAction(1, -1);
}

std::string Game7Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(Round().palaceCount * Round().palaceCount - Round().knownCount));
}
