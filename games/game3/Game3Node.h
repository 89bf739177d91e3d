#pragma once
#include "games/framework/GameOf.h"
#include "games/game3/Game3Controller.h"
#include "games/game3/Game3Item.h"
#include "stage/Layout.h"

// Tap who is awake: one once, two twice. Let the others sleep.
class Game3Node : public GameOf<Game3Round> {
public:
    FIELDS(
        pond, stage, pad, definedNonClickTextures, definedSingleClickTextures, definedDoubleClickTextures, controller)
    METHODS(Wants, SetLayOut, AddPad, TryMakeNewItem, MakeNewItem, OnClick, ComeOut)
    STATE(pads, _routine, areOut)

    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    std::string GetDepValue() override;
    int Wants(Ref<Object> one) const { return controller.Wants(one->Index()); } // how many taps, for scripts

private:
    void SetLayOut();
    void AddPad(int number);
    Routine TryMakeNewItem();
    void MakeNewItem(int number);
    void OnClick(int number);
    void ComeOut();

    Game3Controller controller;
    Ref<Object> pond; // as large as its pads need
    Ref<Grid> stage;
    Ref<Game3Item> pad; // which is copied
    std::vector<Ref<Game3Item>> pads;
    std::vector<Sprite> definedNonClickTextures, definedSingleClickTextures, definedDoubleClickTextures;
    RoutineRef _routine;
    bool areOut = false; // all of them, at the end
};
