/*
 * Declares a page that overrides Init and adds no fields.
 */
#pragma once
#include "framework/Page.h"

class NewPage : public Page {
public:
    void Init() override;
};
