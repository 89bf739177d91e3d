#pragma once
#include "stage/ScrollView.h"

// A list that asks for its next page when it is pulled beyond its end and let go.
class ScrollRectPaged : public ScrollView {
public:
    FIELDS(refreshThreshold)
    METHODS(SetActions, SendMessageGetNextPage, PageLoadComplete, OnDragEnd)
    STATE(SendMessageGetList, ScrollOnDragAction, isRef, isInRefreshing)

    // onDrag: whether letting go now would load more, for a hint
    void SetActions(std::function<void()> nextPage, std::function<void(bool)> onDrag);
    void SendMessageGetNextPage(); // asks at once
    void PageLoadComplete();

    void Created() override;
    void OnDragEnd(const TouchEvent& event) override;

    float refreshThreshold = -100; // points beyond the lower end; above 0: beyond the upper one

private:
    void ScrollValueChanged(Vec2 part);

    std::function<void()> SendMessageGetList;
    std::function<void(bool)> ScrollOnDragAction;
    bool isRef = false;          // It is pulled far enough.
    bool isInRefreshing = false; // A page was asked for and has not come yet.
};
