#pragma once
#include "games/game9/Game9Controller.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/Tween.h"

struct Game9Color { // of a card, and what goes with it
    FIELDS(name, ground, face, pattern, colors, colorsDes)
    std::string name;
    Sprite ground; // Not every child tells pink from turquoise.
    Color face, pattern;
    std::vector<Color> colors;          // of the shapes on it; white comes first
    std::vector<std::string> colorsDes; // their names
};

// A card with a shape on it. What was caught turns over and smiles.
class Game9Card : public Component {
public:
    FIELDS(game9Colors, definedSolidTextures, definedHollowTextures, texturesDes, plain, behindWhite, ink, body,
        backCenter, ground, foreSolid, foreHollow, reverseSidePattern, several, correctCA, isInUse, isAnswer, isCaught)
    METHODS(Show, Reverse, Describe)
    STATE(restsUntil, turning)

    // What may be any is left open: a plain ground, a dark shape.
    void Show(const Game9Model& model);
    void Reverse();
    std::string Describe(const Game9Model& wanted, std::string_view anyGround) const;

    bool isInUse = false; // on its way
    bool isAnswer = false, isCaught = false;
    double restsUntil = 0; // It is being judged: small fingers tap twice.

private:
    const Game9Color& ColorOf(const Game9Model& model) const { return game9Colors.at(std::max(model.back, 0)); }

    std::vector<Game9Color> game9Colors;
    std::vector<Sprite> definedSolidTextures, definedHollowTextures;
    std::vector<std::string> texturesDes;
    Color plain, behindWhite, ink; // where any colour will do: the ground, the one of white shapes, and other shapes
    Ref<Object> body;              // all but what it hangs on
    Ref<Picture> backCenter, ground, foreSolid, foreHollow, reverseSidePattern;
    Ref<Object> several; // white shapes: any of them will do
    Ref<Object> correctCA;
    Tween turning;
};

// Tells what is looked for: by a card, and in words.
class Game9Hint : public Component {
public:
    FIELDS(card, description, anyGround)
    METHODS(Show)
    STATE(shown)
    void Show(const Game9Model& wanted); // What there is not leaves that part as it was.

    Ref<Game9Card> card;
    Ref<Label> description;
    std::string anyGround = "不限"; // what it calls a ground that may have any colour

private:
    Game9Model shown;
};
