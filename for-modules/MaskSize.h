#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

// Makes a dark cover reach beyond the screen, however tall that is.
class MaskSize : public Component {
public:
    FIELDS(isBackGround)
    void Created() override;

private:
    bool isBackGround = false; // What lies on it moves with it.
};
