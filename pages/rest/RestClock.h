#pragma once
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "widgets/UISwitchAnimation.h"

class ScrollRectChildCenter;

// Ends the music after so many hours and minutes.
class RestClock : public Component {
public:
    FIELDS(comes, btnSetClock, btnStop, btnClose, hoursScroll, minuteScroll, hoursParent, minuteParent, maxHours,
        maxMinutes, IsStartClock)
    METHODS(Refhresh, OnSwich, Close, Seconds, action, OnSetClock)

    void Created() override;
    void Refhresh(); // It rests, and opens with 0:01.
    void OnSwich();  // opens it, or closes it
    bool Close();    // whether it was open
    int Seconds() const;
    Event<> action; // It was started, or stopped.
    bool IsStartClock = false;

private:
    void OnSetClock();
    void Fill(Ref<Object> list, Ref<ScrollRectChildCenter> wheel, int first, int end);

    Ref<UISwitchAnimation> comes;
    Ref<Object> btnSetClock, btnStop, btnClose, hoursParent, minuteParent;
    Ref<ScrollRectChildCenter> hoursScroll, minuteScroll;
    int maxHours = 4, maxMinutes = 60;
};
