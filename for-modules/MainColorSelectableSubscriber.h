#pragma once
#include "pages/assessments/TestManager.h"

// The button or toggle beside it takes the assessment's colour, and a darker one while it is pressed.
class MainColorSelectableSubscriber : public MainColorSubscriber {
public:
    void SetColor(Color main) override;
};
