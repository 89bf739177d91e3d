#pragma once
#include "framework/Node.h"
#include "stage/Label.h"

// The agreements, to be read at any time: before the consent, too, and without a network. Where they have a web site,
// the browser shows them.
class AgreementNode : public Node {
public:
    FIELDS(title, desText, btnSDK)
    METHODS(ShowAgreement)
    STATE(isAboutUs)

    // The title, a text id, says which agreement it is; `contentId` counts only for texts that have no title of their
    // own.
    static void ShowAgreement(std::string_view title, std::string_view contentId, bool isAboutUs);

    void Open() override;
    void IntoOutLine() override;
    void Ended() override;

    static inline Event<> onAboutUsClosed; // for the panel that it was opened from

private:
    Ref<Label> title, desText;
    Ref<Object> btnSDK; // whose parts the app contains
    bool isAboutUs = false;
};
