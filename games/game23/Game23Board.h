#pragma once
#include "games/game23/Game23Controller.h"
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "stage/Touch.h"

// What a finger does: drags a star, draws a new one out of a line, or wipes a line away. Levels begin with the first.
enum class OPTIONMOD { MOVEPOINT, ADDPOINT, REMOVELINE };
CHOICES(OPTIONMOD, MOVEPOINT, ADDPOINT, REMOVELINE)

// A honeycomb of dots with stars and lines on it: the model, and the one that the child draws on.
class Game23Board : public Component {
public:
    FIELDS(cellTemplate, pointTemplate, lineTemplate, background, CurOptionMod, isInput, cells, points, lines)
    METHODS(Load, FadeIn, Refresh, Celebrate, FlyOnto, ComeBack, IsHeld, At, onMoved, OnDown, OnDrag, OnUp, EndDrag)
    STATE(figure, step, home, backgroundHome, backgroundSize, reach, held, finger, target)
    void Created() override;
    void SetRules(Game23Controller& of) { rules = &of; } // They must live as long as the board.
    void AfterUpdate() override;                         // The lines follow the stars.

    // step: from dot to dot, and from row to row. reach: so far beside a dot a star still finds it.
    void Load(const Game23Figure& figure, Vec2 step, float reach);
    // What the level's table says of it: its height, and the size of what lies behind it. Empty: as in the template
    void Place(const std::vector<float>& y, const std::vector<float>& backgroundSize);
    void FadeIn();
    void Refresh(); // The stars glide to where the rules have them; a figure with other lines is drawn anew.
    void Celebrate();
    void FlyOnto(const Game23Board& other); // Its figure covers the one there.
    void ComeBack();
    void EndDrag(); // lets go of the star, wherever the finger is
    bool IsHeld() const { return held != none; }
    Vec2 At(int place) const { return Rules().At(place) * step; }
    Game23Controller& Rules() const; // throws when it has none
    int Adsorbent(Vec2 at) const;    // the dot that a star finds from there, or none

    Event<> onMoved; // A star has reached another dot, or a line is gone.
    bool isInput = false;
    OPTIONMOD CurOptionMod = OPTIONMOD::MOVEPOINT;
    std::vector<Ref<Object>> cells, points, lines;

private:
    static constexpr int none = Game23Controller::none;
    void OnDown(const TouchEvent& touch);
    void OnDrag(const TouchEvent& touch);
    void OnUp(const TouchEvent& touch);
    int StarAt(Vec2 at) const; // or none
    int LineAt(Vec2 at) const;
    Ref<Object> Put(Ref<Object> what, Vec2 at);
    void Draw(const Game23Figure& figure);

    Ref<Object> cellTemplate, pointTemplate, lineTemplate; // A model has lines alone.
    Ref<Object> background;                                // what lies behind it and moves with it
    Game23Controller* rules = nullptr;
    Game23Figure figure; // as it is drawn
    Vec2 step, home, backgroundHome, backgroundSize;
    float reach = 0;
    int held = none, finger = 0, target = none; // the star, who holds it, and the dot that it would find
};
