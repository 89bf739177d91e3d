#pragma once
#include "games/framework/GameConfig.h"
#include "stage/Component.h"

// What every tutorial does, however its steps are led: it waits, opens the menu, and ends with three stars.
class Tutorial : public Component {
public:
    METHODS(ExecuteEnumerator, Once)

    // Without a time it acts after this frame.
    Routine ExecuteEnumerator(float delayTime, std::function<void()> onDelayEnd, bool realtime);

    // What it returns does something only the first time.
    static std::function<void()> Once(std::function<void()> deed);

    // A new step is deaf for a moment: who taps just then has meant the one before, and its words would go unheard.
    static double HearsTapsFrom();

    // The tip of a hand lies on it. Near the lower edge it comes from the side: below nobody would see it.
    static void Point(Ref<Object> hand, Ref<Object> piece);

protected:
    static void OpenMenu();
    static void Settle(protocol::GameMode gameMode);
};
