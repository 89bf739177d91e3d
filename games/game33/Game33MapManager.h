#pragma once
#include "games/game33/Game33Painting.h"
#include "stage/Graphic.h"
#include "stage/Object.h"
#include "stage/Sprite.h"

// The cells of a picture. They are drawn at once; one that has just been painted jumps a little.
class Game33MapManager : public Graphic {
public:
    FIELDS(cell, painting)
    METHODS(PlaceOf, IsWaiting, ColorOf, IsShown, Count, Show, Jump, Nearest, Along)
    STATE(shift, jumps, jumpsUntil)

    Game33Painting painting;
    void Show(Game33ItemModel asLeft, Game33ItemModel atFirst);
    void Jump(int number, float delay = 0);

    int Nearest(Vec2 own, float reach) const; // −1: none is shown within reach
    std::vector<int> Along(Vec2 from, Vec2 to, float reach) const;

    // For scripts: where a cell lies on the screen, and how it looks
    Vec3 PlaceOf(int number) const { return object->ToWorld(Centre(number)); }
    bool IsShown(int number) const { return painting.IsShown(number); }
    bool IsWaiting(int number) const { return painting.IsWaiting(number); }
    std::string ColorOf(int number) const { return painting.Picture().itemType.at(number); }
    int Count() const { return painting.Picture().Count(); }

    void Draw(Mesh& mesh) override;
    void Update() override;

private:
    float Side() const { return object->Area().Width() / float(std::max(painting.Picture().rank, 1)); }
    Vec2 Centre(int number) const;
    float ScaleOf(int number) const;
    void DrawEdges(Mesh& mesh) const;

    Sprite cell;
    float shift = 0;           // in cells: brings what is shown into the middle
    std::vector<double> jumps; // when each began
    double jumpsUntil = 0;
};

Color Game33ColorOf(std::string_view text); // "FF9A12"
