#pragma once
#include "games/game20/Game20Controller.h"
#include "games/game20/Game20Ring.h"
#include "stage/Touch.h"
#include "widgets/CommonAnimationNew.h"

// The rods with their rings, and the finger that carries one. The game and its tutorial are played on it.
class Game20Board : public Component {
public:
    FIELDS(rods, rings, upholder, ringTemplate, ringContainer, narrowest, widest, definedRingOuterColors,
        definedRingInnerColors, correctCA, Interactable, rules)
    METHODS(NextRing, NextRod, Ahead, GenerateRings, Arrange, Cheer, Top, onTake, onDrop, OnDown, OnDrag, OnUp)
    STATE(only, high, held, heldAt, heldFrom, finger)

    void GenerateRings(); // as the rules have them; they fall onto their rods
    void Arrange();       // Each goes where it stands by the rules.
    float Cheer(int rod); // It is crowned, and its rings hop one after the other. Tells how many seconds it takes.
    Ref<Game20Ring> Top(int rod) const;
    Vec2 PlaceOf(int ring) const; // by the rules, wherever it is now

    // For scripts
    Ref<Object> NextRing() const { return Top(rules.Next().from)->object; }
    Ref<Object> NextRod() const { return rods.at(rules.Next().to); }
    int Ahead() const { return rules.Next().ahead; }

    Event<> onTake;
    Event<int, int> onDrop; // from which rod, and over which

    void Created() override;

    Game20Controller rules;
    std::vector<Ref<Object>> rods;
    std::vector<Ref<Game20Ring>> rings;                                // the smallest first
    std::vector<Color> definedRingOuterColors, definedRingInnerColors; // the smallest ring's first
    bool Interactable = false;
    Ref<Game20Ring> only; // can be taken; none: each that lies on top

private:
    void OnDown(int rod, const TouchEvent& touch);
    void OnDrag(const TouchEvent& touch);
    void OnUp(const TouchEvent& touch);
    int NearestRod(float x) const;
    void Fit(int count); // rods and crown to so many rings

    Ref<Object> upholder, ringTemplate, ringContainer;
    Ref<CommonAnimationNew> correctCA;   // the crown
    float narrowest = 140, widest = 290; // of the rings, however many there are
    float high = 96;                     // a ring: a few are thicker, on shorter rods

    Ref<Game20Ring> held;
    Vec2 heldAt; // before it was dragged
    int heldFrom = 0, finger = 0;
};
