#pragma once
#include "framework/Node.h"

class PromoterRecruitmentNode : public Node {
public:
    void IntoOutLine() override;
};
