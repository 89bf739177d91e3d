#pragma once
#include "games/game37/Game37Controller.h"
#include "games/game37/Game37Hint.h"
#include "stage/Body.h"
#include "stage/Event.h"

class CommonAnimationNew;

// A cell: a piece of the hedge, or the ground, which shines when the ball has passed
class Game37Item : public Component {
public:
    FIELDS(isShow, singleObj, lineObj, wallObj, endObj, select, lines, ground, decorateImgs, DownEndPoint)
    METHODS(Init, FadeIn, Light, Darken, SetDecorate, SetRoadDirection)

    void Init(const Game37Controller& maze, int cell);
    void FadeIn(); // a hedge
    void Light();  // where the ball was
    void Darken(); // and all that leads on from there

    bool isShow = false;            // a hedge
    Ref<Object> select;             // the light
    std::vector<Ref<Object>> lines; // from the middle to each side, as the controller has them

private:
    void SetRoadDirection(RoadType type, bool hasShadow);
    void SetDecorate();

    Ref<Object> singleObj, lineObj, wallObj, endObj; // pieces of the hedge
    std::vector<Ref<Object>> ground, decorateImgs;   // what lies on the ground, and grows on a hedge
    Ref<Object> DownEndPoint;                        // the house
};

// The garden. Tilting the phone rolls the ball. The game and its tutorial are played here.
class Game37MapManager : public Component {
public:
    FIELDS(itemTf, itemParent, startObj, mapAnim, mCloeObj, mCloeObjParent, strength, ballSize, hint, AllItems, columns,
        home, isPlaying, Controller)
    METHODS(SetLine, RemoveAfterTarget, Init, PlayEnterAnim, PlayExitAnim, Home, onHome, ComeHome, onTrodden)
    STATE(selectItems, trodden)

    void Init(Game37Controller maze, float cellSize); // as large as there is room for, at most
    void PlayEnterAnim(std::function<void()> callback);
    void PlayExitAnim(std::function<void()> callback);

    // A way drawn from cell to cell, for those who want to show one
    void SetLine(int cell);                          // goes on from the last cell, if that lies beside this one
    void RemoveAfterTarget(std::optional<int> cell); // takes back what came later; without one all of it
    Ref<Object> Home() const { return AllItems.at(home)->object; }

    Event<> onTrodden; // The ball has rolled on a little.
    Event<> onHome;    // It is there, and stands still.
    void Step() override;

    bool isPlaying = false;
    Ref<Body> startObj; // the ball

private:
    void Mark(int cell);
    void Join(int last, int cell, float pause);
    void LeaveTrail(Vec2 before);
    void ComeHome();

    Game37Controller Controller;
    Ref<Object> itemTf, itemParent;
    Ref<CommonAnimationNew> mapAnim;      // its first way brings the garden, the second one takes it away
    Ref<Object> mCloeObj, mCloeObjParent; // a footprint
    Ref<Game37Hint> hint;                 // and what tilts the garden
    float ballSize = 56;                  // on every map
    float strength = 3;                   // points in a step, tilted by a right angle
    std::vector<Ref<Game37Item>> AllItems;
    std::vector<int> selectItems; // the lights, as they came
    int columns = 0, home = 0;    // for scripts
    Vec2 trodden;                 // where the last footprint is
};
