#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

// Warm light over everything, for the eyes. It lasts until the app ends.
class EyeShiedPnl : public Component {
public:
    METHODS(OpenEyeShieldPnl, IsOpen)

    static void OpenEyeShieldPnl(bool isShow);
    static bool IsOpen();
    void AfterUpdate() override; // stays on top
    double Rests() const override { return untilWoken; }
};
