#pragma once
#include "framework/MultilingualManager.h"
#include "stage/Object.h"

class CommonAnimation;

// A bubble that says what was wrong. It grows, waits for a tap on it, shrinks, and then acts.
class GameTeachWrongTips : public Component {
public:
    FIELDS(ScaleAnim, farme, txt_content)
    METHODS(Hide, OnClick, SetContentID, RefushRectSize, ShowEnd)
    STATE(isInput)

    void Created() override;
    void Show(std::string_view id, std::function<void()> callBack);
    void Show(std::function<void()> callBack, const std::optional<std::string>& text = std::nullopt);
    void Hide();
    void OnClick();
    void SetContentID(std::string_view id);
    void RefushRectSize(); // the frame's, by its text

    Ref<CommonAnimation> ScaleAnim;
    Ref<Object> farme;
    Ref<MultilingualText> txt_content;

private:
    void ShowEnd(std::function<void()> callBack);
    bool isInput = false; // A tap closes it.
};

// Lies below a notch.
class GameTeachingTop : public Component {
public:
    void Created() override;
};
