#pragma once
#include "framework/Node.h"

// Can be read before the consent, so nothing is told of who opens it.
class SDKDirectoryNode : public Node {
public:
    void Init() override;
    void Open() override;
    void IntoOutLine() override;
};
