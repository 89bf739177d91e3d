#pragma once
#include "stage/Fields.h"
#include "stage/Geometry.h"
#include "stage/Script.h"
#include "utils/Json.h"
#include <string>

struct Game31Size {
    FIELDS(ID, CardCount, CardAreaRatio)
    int ID = 0, CardCount = 0;
    float CardAreaRatio = 0; // of the table, for each card
};

struct Game31Group { // cards that lie together, and what their backs look like
    FIELDS(ID, Name, Color1, Color2, Color3)
    int ID = 0;
    std::string Name;
    Color Color1, Color2, Color3; // of the inside, the rim and the writing
};

struct Game31CardModel {
    FIELDS(CardName, at, angle, scale, isSeen)
    std::string CardName;
    Vec2 at;
    float angle = 0, scale = 1;
    bool isSeen = false; // in this round
};

// Pairs of cards, scattered over a table. Two are turned in each try.
class Game31Controller {
public:
    FIELDS(cards, group, side, Previous)
    METHODS(Deal, OnCardClick, GenerateCards)
    STATE(sizes, groups, names)
    enum class Turn { Nothing, First, Pair, Miss, KnownMiss }; // KnownMiss: both had been seen before

    Game31Controller() = default;
    Game31Controller(const Json& sizes, const Json& groups, const Json& cards);

    void Deal(int sizeId, const Rect& table); // a new round
    Turn OnCardClick(int card);               // Then these two lie open, until the next call.

    std::vector<Game31CardModel> cards;
    Game31Group group;
    float side = 0; // of a card
    int Previous = none;

    static constexpr int none = -1;

private:
    bool GenerateCards(const Rect& table);

    std::vector<Game31Size> sizes;
    std::vector<Game31Group> groups;
    std::vector<std::pair<int, std::string>> names; // each with its group's ID
};
CHOICES(Game31Controller::Turn, Nothing, First, Pair, Miss, KnownMiss)
