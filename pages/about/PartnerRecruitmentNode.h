#pragma once
#include "framework/Node.h"
#include "framework/SecondaryWindow.h"
#include "stage/Label.h"
#include "widgets/CommonAnimationNew.h"

// For places where many children come
class PartnerRecruitmentNode : public Node {
public:
    FIELDS(cas, button, addWechatPanel)
    void Init() override;
    void Open() override;
    void IntoOutLine() override;

private:
    std::vector<Ref<CommonAnimationNew>> cas;
    Ref<Object> button, addWechatPanel;
};

// Whom to write to; a tap copies it.
class AddWechatPanel : public SecondaryWindow {
public:
    FIELDS(button, text)
    METHODS(GetWeChatID, OnButtonClick)
    void Started() override;
    static const std::string& GetWeChatID();

private:
    void OnButtonClick();
    Ref<Object> button;
    Ref<Label> text;
};
