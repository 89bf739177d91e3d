#pragma once
#include "games/framework/GameOf.h"
#include "games/game12/Game12MapManager.h"

// Tap each animal only once, whoever the waves bring.
class Game12Node : public GameOf<Game12Round> {
public:
    FIELDS(map, controller)
    METHODS(OnClick, Refresh)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    std::string GetDepValue() override;

private:
    void OnClick(int place);
    void Refresh();
    void Celebrate();

    Game12Controller controller;
    Ref<Game12MapManager> map;
};
