#pragma once
#include "framework/EternalAppObject.h"
#include "net/tests/Net.h"

// A fixture of the network's tests, and the app's screens above it.
template <class Below> class With : public Below {
protected:
    With() { OpenApp(); }
    void Start() override
    {
        Below::Start();
        OpenApp();
    }

private:
    static void OpenApp()
    {
        EXPECT_TRUE(
            WriteFile(GlobalVariableUtils::BundleFolderPath() + "uiresources/page/startpage", "StartPage Page\n"));
        EternalAppObject::Create();
        Scene::Frame(0.01);
    }
};
using App = With<Net>;
