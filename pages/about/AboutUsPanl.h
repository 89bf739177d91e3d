#pragma once
#include "framework/Node.h"

// The agreements, and the app's own sign
class AboutUsPanl : public Node {
public:
    FIELDS(privacyBtn, serverBtn, childPrivacyBtn, termsBtn, licencesBtn, iconBtn)
    METHODS(ShowAgreement, IconClick)
    STATE(count)
    void Init() override;
    void IntoOutLine() override;

private:
    void ShowAgreement(std::string_view title, std::string_view content);
    void IconClick();

    Ref<Object> privacyBtn, serverBtn, childPrivacyBtn, termsBtn, licencesBtn, iconBtn;
    int count = 0; // taps on the icon
};
