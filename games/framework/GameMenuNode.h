#pragma once
#include "framework/Node.h"
#include "stage/Hook.h"

class CommonAnimationNew;

// The small menu over a running game or tutorial: go on, begin again, leave. Below it the game and its clocks go on.
class GameMenuNode : public Node {
public:
    FIELDS(btnReset, btnExitGame, closeBtn, bg, ca, isCanClick)
    METHODS(OpenMenu, Exit, Restart, Leave, Continue)

    static void OpenMenu();
    void Init() override;
    void IntoOutLine() override; // It works without a network.

    static inline Hook<void()> hideTutorialEffects; // The running tutorial fills this in.

private:
    void Exit(std::function<void()> action);
    void Restart();
    void Leave();
    void Continue();

    Ref<Object> btnReset, btnExitGame, closeBtn, bg;
    Ref<CommonAnimationNew> ca; // 0 in, 1 out
    bool isCanClick = false;    // It has come to rest, and nothing was chosen yet.
};
