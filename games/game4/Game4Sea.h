#pragma once
#include "games/game4/Game4Fish.h"
#include "stage/Picture.h"
#include "stage/Touch.h"
#include "stage/Tween.h"

class CommonAnimationNew;

// The shoal, and the shell that shoots a pellet at the fish that is tapped. The game and its tutorial are played here.
class Game4Sea : public Component {
public:
    FIELDS(normalFishModels, interferenceFishModels, fishTemplate, fishContainer, fishFoods, usable, used, turret,
        openingCA, unfeedableCA, fill, muzzle, flyingFishFood, bubbles, curtain, curtainStartPoint, curtainEndPoint,
        isFeedable, Controller)
    METHODS(Fill, Swim, Open, Fall, Thank, Close, onShot, onFed, AnyHungry, Rules, Shoot, Land, Bubble)
    STATE(fishes, feedCoolDown, water, isOpen, loading)

    void Fill(const Game4Round& round);         // with a new shoal
    void Swim(float speed);                     // points a second
    void Open();                                // The shell comes, and taps count.
    void Fall(std::function<void()> then = {}); // A wave of bubbles washes the shoal away.
    void Thank();                               // Those that have eaten stay, and are glad.
    void Close();                               // The shell goes.
    void Bubble(Ref<Game4Fish> fish);           // One that has eaten does.

    Event<float> onShot;                        // with the seconds until the pellet is there
    Event<Ref<Game4Fish>, Game4Appetite> onFed; // what it was before
    Ref<Game4Fish> AnyHungry() const;           // none: All have eaten.
    const Game4Controller& Rules() const { return Controller; }

    void Created() override;
    void Update() override;

private:
    void OnPress(const TouchEvent& touch);
    void Tap(int fish);
    int FishAt(Vec2 canvas) const;
    void Shoot(int fish);
    void Land(int fish);
    void ShowFoods();
    void Load(float seconds);

    Game4Controller Controller;
    std::vector<Game4FishModel> normalFishModels, interferenceFishModels;
    Ref<Object> fishTemplate, fishContainer;
    std::vector<Ref<Game4Fish>> fishes;  // the shoal first, then those that wait for a larger one
    std::vector<Ref<Picture>> fishFoods; // the pellets below the shell
    Color usable, used;
    Ref<Object> turret, muzzle, flyingFishFood, bubbles;
    Ref<CommonAnimationNew> openingCA, unfeedableCA;
    Ref<Picture> fill; // the dial: as much as the shell has recharged
    Ref<Object> curtain, curtainStartPoint, curtainEndPoint;
    float feedCoolDown = 1;
    Rect water; // where the middle of a fish may be
    bool isOpen = false, isFeedable = false;
    Tween loading;
};
