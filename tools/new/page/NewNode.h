/*
 * Declares a node that overrides Init and adds no fields.
 */
#pragma once
#include "framework/Node.h"

class NewNode : public Node {
public:
    void Init() override;
};
