#include "games/game12/Game12Node.h"
#include "stage/Tween.h"

COMPONENT(Game12Node, SingleGameBase)

void Game12Node::InitGameDataAndPnl()
{
    HOTFIX();
    map->onClick.Add<&Game12Node::OnClick>(this);
}

void Game12Node::LoadRoundScene()
{
    HOTFIX();
    map->Show({});
}

void Game12Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter)
        map->PlayWaveCa(std::move(callback)); // It brings them.
    else
        callback(); // Whoever was found stays until the stars come.
}

void Game12Node::RoundStart()
{
    HOTFIX();
    controller.FirstRefresh(Round(), int(map->allSps.size()), int(map->items.size()));
    map->Show(controller.guests);
}

std::string Game12Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount));
}

void Game12Node::OnClick(int place)
{
    HOTFIX(place);
    if (!Interactable)
        return;
    const Ref<Game12Item> item = map->items.at(place);
    if (!controller.OnClick(place)) {
        ShowWrong(item->pebble, [] {}); // Who taps everything has to wait each time.
        item->Mark(Answer::Wrong);
        return WrongAction(1, -1);
    }
    const bool isLast = gameModel->curRoundRightCount + 1 >= Round().targetNumber;
    if (isLast)
        Celebrate();
    if (controller.IsWaveOver() && !isLast)
        ShowRight(item->pebble, [this] { Refresh(); });
    else
        ShowRight(item->pebble);
    item->Mark(Answer::Right);
    RightAction(1, -1);
}

// They hop in the order in which they came.
void Game12Node::Celebrate()
{
    constexpr float apart = 0.08f, high = 40, up = 0.15f;
    PlayTempSound("GameVoice_09");
    float later = up; // after the sign on the last one
    for (const Game12Guest& guest : controller.guests) {
        const Ref<Object> pebble = map->items.at(guest.place)->pebble;
        Sequence(MoveTo(pebble, { 0, high }, up).With(Ease::Out), MoveTo(pebble, {}, up).With(Ease::In))
            .After(std::exchange(later, later + apart));
    }
    LetFinish(later + up);
}

// The wave brings others. The child looks at them first.
void Game12Node::Refresh()
{
    HOTFIX();
    Interactable = false;
    map->PlayWaveCa([this] {
        controller.Refresh();
        map->Show(controller.guests);
        InRound(Game12Item::latest + Game12Item::popping, [this] { Interactable = true; });
        constexpr int explained = 3; // levels
        if (gameLevel <= explained && controller.guests.front().isClick)
            Explain("Game12Once", "30021012040");
    });
}
