#pragma once
#include "framework/MultilingualManager.h"
#include "stage/HotFix.h"

// A hint in words that a tap on its clicker closes.
class TextTeaching : public Component {
public:
    FIELDS(content, clicker)
    METHODS(SetActive, SetID, OnClick)
    void SetActive(bool isActive);
    void SetID(std::string id); // of its text
    std::function<void()> CallBack;

    void Enabled() override;
    void Disabled() override;
    void OnClick();

private:
    Ref<MultilingualText> content;
    Ref<Object> clicker;
};
