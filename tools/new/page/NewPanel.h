/*
 * Declares a component that overrides Started and adds no fields.
 */
#pragma once
#include "stage/Object.h"

class NewPanel : public Component {
public:
    void Started() override;
};
