#pragma once
#include "games/game27/Game27Controller.h"
#include "stage/Picture.h"
#include "stage/Touch.h"

// A place that rides on a belt, with a part or without
class Game27Item : public Component {
public:
    FIELDS(seat, part, isTarget, isMoveEnd)
    Ref<Object> seat;
    Ref<Picture> part;
    bool isTarget = false;  // for scripts: It has a part.
    bool isMoveEnd = false; // for modules: Its column has done its work (IsAllGroupEnd).
};

class RobotItem : public Component {
public:
    FIELDS(RawImages, Progress, dots, glass)
    METHODS(Wake)
    STATE(progressIndex)
    std::vector<Ref<Picture>> RawImages; // its parts, which are missing at first
    std::vector<Ref<Picture>> Progress;  // a dot for each
    Ref<Object> dots, glass;             // seen when its turn has come, and until then
    int progressIndex = 0;
    void Wake(); // It is whole: the eyes go on, it waves and beeps.
};

// Belts with parts, and beside them the robots that need these. The game and its tutorial are played on it.
class Game27Board : public Component {
public:
    FIELDS(RobotTfs, itemTf, belts, window, strip, checkColor, isMove, controller)
    METHODS(IsAllGroupEnd, callBack, Init, NextPart, PlayResultAnim, CurrentRobot, onPart, onRobot, onWrong, ShowNext,
        Take, HideRawImg)
    STATE(columns, robots, next, round, way, speed, isHasty, takenAt)

    void Init(const Game27Round& round, bool isEndless);
    Ref<Object> NextPart() const; // the one nearest to the middle; none is in sight
    void PlayResultAnim(bool isSuccess, std::function<void()> then);
    void IsAllGroupEnd(); // calls `callBack` once, when all columns are marked
    Ref<RobotItem> CurrentRobot() const { return robots.at(controller.progressIndex); }

    void Created() override;
    void Update() override;

    Event<> onPart;             // was taken, and jumps into its robot
    Event<Ref<Object>> onRobot; // is whole; the next one waits for ShowNext
    Event<Ref<Object>> onWrong; // a bare place
    void ShowNext();
    Event<> callBack;

    Game27Controller controller;
    bool isMove = false;                // The belts run, and taps count.
    static constexpr float jump = 0.5f; // of a part into its robot

private:
    struct Column {
        FIELDS(items, rounds)
        std::vector<Ref<Game27Item>> items; // by row
        int rounds = 0;                     // how often it came in
    };
    void Place();
    void ShowColumn(int column);
    void AddRobot(int kind);
    void OnPress(const TouchEvent& touch);
    void Take(int column, int row);
    void HideRawImg(Ref<RobotItem> robot, Ref<Object> part);
    void FinishRobot(); // if it is whole: The next one's turn

    std::vector<Ref<Object>> RobotTfs;
    Ref<Object> itemTf, belts, window, strip;
    Color checkColor;
    std::vector<Column> columns;
    std::vector<Ref<RobotItem>> robots;
    int next = 0; // of them, to be shown
    Game27Round round;
    float way = 0, speed = 0; // of the belts
    bool isHasty = false;
    double takenAt = -1; // the last part
};
