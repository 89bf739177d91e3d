#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <vector>

struct Game9Round { // what a line of tables/levels.txt says of its cards
    FIELDS(roundId, rowCount, backColorCount, textureCount, minCardCountAllowedPerColumn,
        oneMoreCardProbabilityPerColumn, moveSpeed, correctProbability, correctType, targetNumber)
    int roundId = 0;
    int rowCount = 1;                          // ropes
    int backColorCount = 1, textureCount = 1;  // so many colours of cards, and shapes
    int minCardCountAllowedPerColumn = 1;      // one below the other
    float oneMoreCardProbabilityPerColumn = 0; // than was drawn
    float moveSpeed = 100;                     // points a second
    float correctProbability = 0.5f;           // of each card
    int correctType = 7; // what must match: 1 the card's colour, 2 a white shape, 4 the shape; sums of them
    int targetNumber = 1;

    int Target() const { return targetNumber; }
    float Speed() const { return moveSpeed > 0 ? moveSpeed : 100; }
};

struct Game9Model { // a card, or what is looked for
    FIELDS(back, fore, texture)
    static constexpr int any = -1;
    int back = any, fore = any, texture = any; // the card's colour, the shape's among those that go with it, the shape

    bool Fits(const Game9Model& card) const
    {
        const auto fits = [](int wanted, int is) { return wanted == any || wanted == is; };
        return fits(back, card.back) && fits(fore, card.fore) && fits(texture, card.texture);
    }
    bool operator==(const Game9Model&) const = default;
};

// What is looked for, and which cards come. The rules, without a picture or a sound.
class Game9Controller {
public:
    FIELDS(round, wanted, rights, wrongs)
    METHODS(Column, Wanted, Round)
    static constexpr int backs = 6, fores = 4, textures = 9;

    struct Card {
        FIELDS(row, model, isAnswer)
        int row;
        Game9Model model;
        bool isAnswer;
    };

    void Begin(const Game9Round& round);                           // draws what is looked for, another one than before
    void Begin(const Game9Round& round, const Game9Model& wanted); // looks for this, among all others
    std::vector<Card> Column(bool hasAnswer = false) const; // the next cards, one below the other; surely a right one
    const Game9Model& Wanted() const { return wanted; }
    const Game9Round& Round() const { return round; }

private:
    Game9Model Draw(const std::vector<int>& backColors, const std::vector<int>& shapes) const;
    void Deal(const std::vector<int>& backColors, const std::vector<int>& shapes);

    Game9Round round;
    Game9Model wanted;
    std::vector<Game9Model> rights, wrongs;
};
