#include "games/game12/Game12Node.h"
#include "framework/UIUtils.h"

COMPONENT(Game12Node, SingleGameBase)

void Game12Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter) {
        constexpr float seconds = 2;
        UIUtils::DelayExecuteAction(seconds, std::move(callback));
        map->PlayWaveCa([] {});
    } else {
        PlayTempSound("GameVoice_09");
        map->PlayWaveCa(std::move(callback));
    }
}

void Game12Node::RoundStart()
{
    HOTFIX();
    controller.FirstRefresh(Round(), int(map->allSps.size()), int(map->items.size()));
    map->Show(controller.guests);
}

void Game12Node::OnClick(int place)
{
    HOTFIX(place);
    if (!Interactable)
        return;
    const Ref<Game12Item> item = map->items.at(place);
    if (!controller.OnClick(place)) {
        ShowWrong(item->pebble);
        item->Mark(Answer::Wrong);
        return WrongAction(1, -1);
    }
    if (controller.IsWaveOver())
        ShowRight(item->pebble, [this] { Refresh(); });
    else
        ShowRight(item->pebble);
    item->Mark(Answer::Right);
    RightAction(1, -1);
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

// Against the clock, too, it is the animals that are counted, not the score.
bool Game12Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    return isRightAction ? gameModel->curRoundRightCount >= Round().targetNumber : SingleGameBase::IsRoundOver(false);
}
