#pragma once
#include "games/framework/GridFinger.h"
#include "games/game35/Game35Controller.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

constexpr size_t bytesOfCharacter = 3; // of a Chinese one
struct Game35Idiom {                   // a row of Game35IdiomLibrary
    FIELDS(groupId, idiom, analysis, sound1, sound2)
    int groupId = 0;
    std::string idiom, analysis; // what it means
    std::string sound1, sound2;  // both, spoken
};

// A character on the board
class Game35Item : public Component {
public:
    FIELDS(back, fore, circles, value, Wronged, Selected, Hinted)
    Ref<Picture> back, fore;
    std::vector<Ref<Picture>> circles;
    Ref<Label> value;
    bool Wronged = false, Selected = false, Hinted = false;
};

// The board with its characters, and the slips for what was found. The game and its tutorial are played on it.
class Game35Board : public Component {
public:
    FIELDS(tray, floorTemplate, itemTemplate, finishTemplate, floors, items, finishes, finger, definedItemNormalColors,
        definedItemSelectedColors, definedItemHintedColors, definedItemWrongedColors, rules)
    METHODS(Next, Left, Load, Show, Shine, Hint, Mark, onFound, onFallen, onWrong, OnDown, OnEnter, OnUp)
    STATE(takesNextOnly, idioms, words, floor, columns, drawnBefore)

    void Created() override;
    // words: where they lie, if not by chance
    void Load(const std::vector<Game35Idiom>& idioms, int mapId, const std::vector<Game35Controller::Word>& words = {});
    Routine Show();                                        // The characters come, one after another.
    float Shine();                                         // All slips; tells how long it takes.
    void Hint();                                           // The first word that is left glows.
    void Mark(const std::vector<Ref<Object>>& characters); // as if a finger had drawn over them

    Event<int> onFound;                                  // which idiom; it vanishes next
    Event<> onFallen;                                    // what lay on it
    Event<bool> onWrong;                                 // whether it was an idiom from its end
    bool IsMistake() const { return rules.IsMistake(); } // the line that was wrong
    Ref<GridFinger> finger;
    bool takesNextOnly = false; // Only the first idiom that is left can be drawn.

    int Left() const;                      // to be found
    std::vector<Ref<Object>> Next() const; // the characters of the first that is left, as they are read

private:
    void OnDown(int cell);
    void OnEnter(int cell);
    void OnUp();
    void Follow();
    Game35Controller::Cell CellOf(int number) const { return { number / columns, number % columns }; }
    Ref<Object> FloorAt(Game35Controller::Cell cell) const { return floor[cell.row * columns + cell.column]; }
    std::vector<Ref<Object>> Drawn() const; // under the finger's line
    void Refresh();
    Routine Accept(int idiom);
    Routine Reject();

    Ref<Object> tray, floorTemplate, finishTemplate, items, finishes;
    Ref<Game35Item> itemTemplate;
    Ref<Grid> floors;
    std::vector<Color> definedItemNormalColors, definedItemSelectedColors, definedItemHintedColors,
        definedItemWrongedColors; // of the character, the dots, the face and the edge

    Game35Controller rules;
    std::vector<Game35Idiom> idioms;
    std::vector<std::array<Ref<Game35Item>, Game35Controller::length>> words; // as they are read
    std::vector<Ref<Object>> floor;                                           // row by row
    int columns = 0;
    size_t drawnBefore = 0; // so many characters
};
