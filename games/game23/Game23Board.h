#pragma once
#include "games/game23/Game23Controller.h"
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "stage/Touch.h"

// A honeycomb of dots with stars and lines on it: the model, and the one that the child draws on.
class Game23Board : public Component {
public:
    FIELDS(cellTemplate, pointTemplate, lineTemplate, isInput, cells, points)
    void Created() override;
    void AfterUpdate() override; // The lines follow the stars.

    // step: from dot to dot, and from row to row. reach: so far beside a dot a star still finds it.
    void Load(Game23Controller& rules, const Game23Controller::Places& stars, Vec2 step, float reach);
    void FadeIn();
    void Refresh(); // The stars glide to where the rules have them.
    void Celebrate();
    void FlyOnto(const Game23Board& other); // Its figure covers the one there.
    void ComeBack();
    bool IsHeld() const { return held != none; }
    Vec2 At(int place) const { return rules->At(place) * step; }

    Event<> onMoved; // A star has reached another dot.
    bool isInput = false;
    std::vector<Ref<Object>> cells, points;

private:
    static constexpr int none = Game23Controller::none;
    void OnDown(const TouchEvent& touch);
    void OnMove(const TouchEvent& touch);
    void OnUp(const TouchEvent& touch);
    int Near(Vec2 at) const; // the free dot there, or none
    void Clear();

    Ref<Object> cellTemplate, pointTemplate, lineTemplate; // A model has lines alone.
    std::vector<Ref<Object>> lines;
    Game23Controller* rules = nullptr;
    Vec2 step, home;
    float reach = 0;
    int held = none, finger = 0, target = none; // the star, who holds it, and the dot that it would find
};
