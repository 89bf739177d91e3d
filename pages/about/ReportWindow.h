#pragma once
#include "framework/Node.h"

// What is not right here? The answer goes to those who read the feedback.
class ReportWindow : public Node {
public:
    FIELDS(btnAttack, btnSex, btnFraud, btnNone)
    METHODS(HearResult, Report)
    STATE(isSending)
    void Init() override;
    void HearResult(bool isAccepted);

private:
    void Report(const std::string& reason);

    Ref<Object> btnAttack, btnSex, btnFraud, btnNone;
    bool isSending = false; // or sent
};
