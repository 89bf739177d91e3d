#pragma once
#include "games/game4/Game4Controller.h"
#include "stage/Object.h"
#include "widgets/SequenceAnimation.h"

struct Game4FishModel { // a species
    FIELDS(hungry, full)
    std::vector<Sprite> hungry, full; // its pictures; guests have only those of a full one
};

// Swims about, looks where it swims, and shows whether it is hungry.
class Game4Fish : public Component {
public:
    FIELDS(icon, correctCA, incorrectCA, appetite)
    METHODS(Come, Swim, Eat, Love, Refuse, Apply)
    STATE(Model, speed, water, target)

    void Come(const Game4FishModel& model, Game4Appetite appetite, Vec2 at, float scale);
    void Swim(float speed, const Rect& water); // its middle stays in there
    void Eat();
    void Love();
    void Refuse();
    void Update() override;

private:
    void Apply(); // It looks as hungry as it is.
    void TurnTo(Vec2 place);
    void TurnAway();

    Ref<SequenceAnimation> icon;
    Ref<Object> correctCA, incorrectCA; // a heart, and a grumbling cloud; each goes by itself
    Game4Appetite appetite = Game4Appetite::Hungry;
    Game4FishModel Model;
    float speed = 0;
    Rect water;
    Vec2 target;
};
