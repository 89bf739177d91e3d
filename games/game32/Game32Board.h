#pragma once
#include "games/game32/Game32Controller.h"
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "stage/Touch.h"

// The letters, and the line that a finger draws through them
class Game32Board : public Component {
public:
    FIELDS(itemTemplate, star, pointer, letters, definedColors, inLine, inFound, frames, links, isInput, items)
    METHODS(Show, Refresh, Appear, Sparkle, Write, onBegun, onTraced, IsTracing, OnDown, OnDrag, OnUp)
    STATE(colors, pitch, finger, last)
    void Created() override;

    void SetRules(Game32Controller& of) { rules = &of; } // They must live as long as the board.
    // Without a scale yet. `upright`: both as they are downwards, where that is not the same.
    void Show(float cell, float spacing, Vec2 upright = {});
    void Refresh();                                             // the line, and what was found
    float Appear(bool isShown);                                 // in any order; tells how long it takes
    void Sparkle(const std::vector<int>& cells, float seconds); // Their letters hop, one after another.
    void Write(std::string word, Ref<Object> row) const;        // in the same letters

    Event<> onBegun;
    Event<> onTraced; // The finger has left.
    bool IsTracing() const { return finger != none; }
    bool isInput = false;
    std::vector<Ref<Object>> items;

private:
    static constexpr int none = Game32Controller::none;
    void OnDown(const TouchEvent& touch);
    void OnDrag(const TouchEvent& touch);
    void OnUp(const TouchEvent& touch);
    Vec2 Placed(const TouchEvent& touch) const;
    int Near(Vec2 at, float reach) const;
    void SendStar(const Object& item); // from anywhere on this letter, whichever way
    void Join(int from, int to, const Sprite& link);

    Ref<Object> itemTemplate, star;
    Ref<Object> pointer;               // where the finger is
    std::vector<Sprite> letters;       // a to z
    std::vector<Color> definedColors;  // of letters
    Color inLine, inFound;             // of those that are framed
    std::vector<Color> colors;         // of each here
    std::vector<Sprite> frames, links; // of the line, and of what was found
    Game32Controller* rules = nullptr;
    Vec2 pitch;
    int finger = none;
    Vec2 last; // where it was
};
