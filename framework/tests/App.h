#pragma once
#include "framework/EternalAppObject.h"
#include "net/tests/Net.h"

// What is tested with the network only, and the app's screens above it.
template <class Below> class With : public Below {
protected:
    With()
    {
        EXPECT_TRUE(
            WriteFile(GlobalVariableUtils::BundleFolderPath() + "uiresources/page/startpage", "StartPage Page\n"));
        EternalAppObject::Create();
        Scene::Frame(0.01);
    }
};
using App = With<Net>;
