#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <optional>

enum class Game3ItemType { NonClick, SingleClick, DoubleClick }; // so many taps it wants
CHOICES(Game3ItemType, NonClick, SingleClick, DoubleClick)

struct Game3Round {
    FIELDS(roundId, targetNumber, rowCount, columnCount, maxItemCountAllowed, refreshInterval, stayTime,
        singleClickRatio, doubleClickRatio, unclickableRatio, nonClickRatio, doubleClickRatioInClickable)
    int roundId = 0, targetNumber = 1;
    int rowCount = 6, columnCount = 4;
    int maxItemCountAllowed = 4;
    float refreshInterval = 1; // seconds until the next one may come up
    float stayTime = 3;        // seconds, times one of these three
    float singleClickRatio = 3, doubleClickRatio = 3, unclickableRatio = 3;
    float nonClickRatio = 0.5f;               // of all
    float doubleClickRatioInClickable = 0.5f; // of the others
    int Target() const { return targetNumber; }
};

// Who has come up on which lily pad
class Game3Controller {
public:
    FIELDS(round, items)
    METHODS(NewRound, TryMakeNewItem, OnClick, OnTimeOver, TypeOf, StayTime, Wants)
    static constexpr int none = -1;
    enum class Tap { Ignored, First, Right, Wrong };

    void NewRound(const Game3Round& round);
    int TryMakeNewItem(std::optional<Game3ItemType> type = {}); // the pad where somebody comes up now, or none
    Tap OnClick(int pad);
    void OnTimeOver(int pad); // It is gone.

    Game3ItemType TypeOf(int pad) const { return items.at(pad).type; }
    float StayTime(int pad) const;
    int Wants(int pad) const; // so many more taps; −1: to sleep

private:
    struct Item {
        FIELDS(type, isOut, isClickable, clickTimes)
        Game3ItemType type = Game3ItemType::NonClick;
        bool isOut = false, isClickable = false;
        int clickTimes = 0;
    };
    Game3Round round;
    std::vector<Item> items; // by their pads
};
CHOICES(Game3Controller::Tap, Ignored, First, Right, Wrong)
