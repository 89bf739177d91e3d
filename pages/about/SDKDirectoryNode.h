#pragma once
#include "framework/Node.h"

class SDKDirectoryNode : public Node {
public:
    void IntoOutLine() override { Open(); }
};
