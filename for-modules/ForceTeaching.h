#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

// Darkens everything but one rectangle, and waits for a tap there. What lies under it does not feel the tap: the
// callback does what that would do.
class ForceTeaching : public Component {
public:
    FIELDS(masks, Option)
    METHODS(Close, OnSkip)
    STATE(callBack)
    using Callback = std::function<void()>;

    void ShowOption(Ref<Object> target, Callback callback);
    void ShowOption(Vec3 size, Vec3 at, Callback callback); // at: the centre, seen from the screen's
    void Close();

    void Created() override;
    void OnSkip();

private:
    std::vector<Ref<Object>> masks; // top, left, bottom and right, each fixed to its edge of the screen
    Ref<Object> Option;             // what can be tapped
    Callback callBack;
};
