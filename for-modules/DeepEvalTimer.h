#pragma once
#include "widgets/Timer.h"

// A clock for a single question of the evaluation. Its end ends the evaluation.
//     Clock Label Timer DeepEvalTimer timer=.        clock:RestartTimer(20, 3)
class DeepEvalTimer : public Component {
public:
    FIELDS(timer, questionIndex)
    METHODS(Init, SetTimerVisible, RestartTimer, EndAction, SetEndAction)

    void Created() override;
    void Init();
    void SetTimerVisible(bool isVisible);
    void RestartTimer(float seconds, int question); // 0 seconds: without a clock
    void SetEndAction(std::function<void()> action);
    void EndAction();

private:
    Ref<Timer> timer;
    int questionIndex = 0;
};
