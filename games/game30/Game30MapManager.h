#pragma once
#include "games/game30/Game30Controller.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "stage/Touch.h"
#include "stage/Tween.h"

class Area;

// The sea: stars, spiky fish, and the submarine that a finger steers from wherever it lies. In the game and in its
// tutorial.
class Game30MapManager : public Component {
public:
    FIELDS(Controller, starItemTf, bombItemTf, starItemParent, bombItemParent, AllStarItmes, AllBombItems, moveBg, body,
        wrongAnim, isPlaying)
    METHODS(Init, ShowStars, ShowBombs, Arrive, PlayExitAnim, NextStar, onHit, onDone, OnClick, OnDrag, OnStar,
        OnPassed, OnBomb, CheckWrong, PlayFadeAnim, DelaySubmarineItem)
    STATE(finger, isDrag, isLeft, lean)

    void Init(const Game30Round& round, float top); // Above `top`, on the canvas, lies the heading.
    void ShowStars();                               // They pop in.
    void ShowBombs();
    Tween Arrive();                                              // the submarine
    void PlayExitAnim(std::function<void()> callback = nullptr); // It backs up, and dashes off.
    Ref<Object> NextStar() const;

    Event<> onHit;  // A fish has stung the submarine.
    Event<> onDone; // All stars are eaten.

    void Created() override;
    void Update() override;

    Game30Controller Controller;
    Ref<Object> moveBg;     // the submarine
    bool isPlaying = false; // Fish swim, and the submarine can be steered.

private:
    void OnClick(const TouchEvent& touch);
    void OnDrag(const TouchEvent& touch);
    void Turn(bool left);
    void OnStar(int star);
    void OnPassed(int star);
    void OnBomb(Ref<Object> bomb);
    void CheckWrong(); // A sting counts, unless the last one still hurts.
    void PlayFadeAnim(Ref<Object> bomb);
    void DelaySubmarineItem(); // For a moment it can't be steered.
    void PlayNote(int star, float pitch, float volume) const;
    void PopIn(const std::vector<Ref<Object>>& pieces, std::function<void(size_t piece)> then = nullptr);

    Ref<Object> starItemTf, bombItemTf, starItemParent, bombItemParent;
    std::vector<Ref<Object>> AllStarItmes, AllBombItems;
    Ref<Object> body, wrongAnim; // the submarine's, and a flash over it
    static constexpr int none = -1;
    int finger = none;  // that steers; one that only rests there is in nobody's way
    bool isDrag = true; // false for a moment after a sting
    bool isLeft = false;
    float lean = 0; // how far it went to the right of late
};
