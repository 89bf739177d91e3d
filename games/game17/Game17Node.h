#pragma once
#include "games/framework/GameOf.h"
#include "games/game17/Game17Controller.h"
#include "games/game17/Game17Item.h"

// Riders come down on balloons. Without balloons they go home; the thorn ball is left alone.
class Game17Node : public GameOf<Game17Round> {
public:
    FIELDS(itemTf, itemParent, targetPosY, lightScreen, stars, effects, controller)
    METHODS(GetExplode, GetBlaster, GetItem, OnTapped, OnLanded)
    STATE(items, streams, saved, shownEffects, hasRoom)

    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    std::string GetDepValue() override;
    // A burst of either kind, or stars, anywhere in the sky
    void GetExplode(int explodeType, Vec3 pos);
    void GetBlaster(Vec3 pos);

private:
    Ref<Object> NextStar();
    void ShowEffect(int kind, Vec3 at);
    Routine Drop(Game17Controller::Stream stream);
    Ref<Game17Item> GetItem(int kind);
    void OnTapped(Ref<Game17Item> item, Ref<Object> balloon);
    void OnLanded(Ref<Game17Item> item);

    Game17Controller controller;
    std::vector<Ref<Game17Item>> itemTf; // one of each kind
    Ref<Object> itemParent, targetPosY;  // the sky; where the ground is
    Ref<Object> lightScreen;             // a red flash
    std::vector<std::vector<Ref<Game17Item>>> items =
        std::vector<std::vector<Ref<Game17Item>>>(Game17Controller::kinds);
    std::vector<RoutineRef> streams;
    std::vector<Ref<Object>> stars; // of the sky
    int saved = 0;
    std::vector<Ref<Object>> effects; // two bursts and one of stars, to be copied
    std::array<std::vector<Ref<Object>>, 3> shownEffects;
    double hasRoom = 0; // The last piece has left the top then.
};
