#pragma once
#include "stage/Component.h"

// Gives a picture a colour by chance when it is first seen. The key E gives it another one.
class RandomImgColor : public Component {
public:
    FIELDS(color, isAllRandom)
    void Started() override;
    void Update() override;

    Color color;
    bool isAllRandom = false; // any colour at all, and not one of the app's own

private:
    void Choose();
};
