#pragma once
#include "games/game33/Game33MapManager.h"
#include "games/game33/Game33Palette.h"
#include "stage/Input.h"
#include "stage/Touch.h"

// The picture that is being painted: one finger paints, two move it and make it larger.
class Game33Canvas : public Component {
public:
    FIELDS(map, mapParent, palette, IsPlaying)
    METHODS(RevocationEvent, ClearAllItem, ChangeMapParentSize, ResetView, Beckon, onStep, onAreaDone, onDone,
        BeginStroke, GoOn)
    STATE(fingers, IsMove, lastSpace, begun, last, isSweep, wasAreaDone, first, notes, lastNote, since)

    void Created() override;
    void Update() override;

    void RevocationEvent();
    void ClearAllItem();
    void ChangeMapParentSize(bool isBigger);
    void ResetView(); // as large as the canvas, in its middle
    void Beckon();    // An area that waits for its colour hops.

    Ref<Game33MapManager> map;
    bool IsPlaying = false;
    Event<> onStep;     // Something was painted or taken back.
    Event<> onAreaDone; // Nothing is left to paint in an area,
    Event<> onDone;     // in all of the picture.

private:
    void OnPress(const TouchEvent& event);
    void BeginStroke(Vec2 at);
    void GoOn(Vec2 at);
    void EndStroke();
    void Painted(int cell);
    void SetView(float scale, Vec2 at);
    void ChangeMap(const Input::Held& one, const Input::Held& other);

    Ref<Object> mapParent; // grows and moves
    Ref<Game33Palette> palette;

    std::vector<int> fingers; // that are on the picture. Those that rest beside it don't count.
    bool IsMove = false;      // There were two, and not all have left.
    float lastSpace = 0;      // between them
    Vec2 begun, last;         // of the stroke, on the screen
    bool isSweep = false, wasAreaDone = false;
    int first = -1; // the cell where it began
    int notes = 0;
    double lastNote = 0, since = 0;
};
