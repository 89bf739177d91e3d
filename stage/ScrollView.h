#pragma once
#include "stage/Touch.h"

// Lets a finger move its content, which is larger than the view:  ScrollView content=List goesAcross=no
// Nested ones share a finger: the one whose direction it takes moves.
class ScrollView : public Component {
public:
    FIELDS(content, goesAcross, goesUpright, slides, stretches, slowing)
    METHODS(Part, SetPart, Stop, IsDragged, SetFree, onMove, SetVelocity, onStart, onEnd)

    // 0 is the left or the lower end, 1 the other one; less or more while it is pulled beyond them
    Vec2 Part() const;
    void SetPart(Vec2 part);
    Vec2 Velocity() const { return velocity; } // of the content, in points a second
    void SetVelocity(Vec2 value) { velocity = value; }
    void Stop() { velocity = {}; }
    bool Catch(); // A finger landed on it: it stops. Whether it was flung, so that the finger meant nothing else.
    bool IsDragged() const { return isDragged; }
    Vec2 Following(Vec2 way) const; // what of a finger's way moves it, or the views around it
    void SetFree(bool free);        // false: it stays where code puts it
    // A mouse's wheel was turned there: what lies below the pointer moves; beside all lists the only one that is there.
    static void Roll(Vec2 canvas, float notches);

    Event<Vec2> onMove;                      // at every movement, however it came
    Event<const TouchEvent&> onStart, onEnd; // of a finger's drag

    // A finger's drag. Views that share one hand it on to each other.
    virtual void OnDragStart(const TouchEvent& event);
    virtual void OnDrag(const TouchEvent& event);
    virtual void OnDragEnd(const TouchEvent& event);

    void Created() override;
    void AfterUpdate() override;
    double Rests() const override;
    void Disabled() override;

    Ref<Object> content;
    bool goesAcross = true, goesUpright = true;

protected:
    virtual void Pull(Vec2 way);           // The finger has moved by that, in the view's own space.
    virtual Ref<ScrollView> Outer() const; // takes the drags in the direction that this one does not take
    virtual bool TurnOn(float notches);    // by a mouse's wheel; false: it ends here
    void Report();

private:
    void MoveBy(Vec2 way);
    Rect ContentArea() const; // in the view's own space
    Vec2 Overhang() const;    // how far the content would have to move to fill the view again

    bool slides = true;     // goes on after a fling
    bool stretches = true;  // can be pulled beyond its ends, and comes back
    float slowing = 0.135f; // what is left of the speed after a second

    Vec2 velocity, last;
    bool isDragged = false, isFree = true;
    int finger = -1;       // The one that drags; others have to wait.
    Ref<ScrollView> outer; // takes its drag
};
