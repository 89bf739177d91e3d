#pragma once
#include "stage/HotFix.h"
#include "stage/ScrollView.h"

// The upper end of a page in the assessment's colour, as wide as the screen. When it has moved away, the row above the
// page gets a ground of its own.
class TestHero : public Component {
public:
    FIELDS(view, bar)
    void Created() override;
    void Update() override;
    double Rests() const override { return untilWoken; } // until the window has another size

private:
    void Follow();

    Ref<ScrollView> view;
    Ref<Object> bar;
};
