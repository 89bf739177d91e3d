#pragma once
#include "framework/Node.h"

// What is not right here? It is thanked for.
class ReportWindow : public Node {
public:
    FIELDS(btnAttack, btnSex, btnFraud, btnNone)
    void Init() override;

private:
    Ref<Object> btnAttack, btnSex, btnFraud, btnNone;
};
