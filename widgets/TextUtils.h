#pragma once
#include "stage/Label.h"

// Numbers that roll up to their value, also when the screen that asked for it is gone by then; `end` comes in any case.
// format: "{0}", "{0:F0}" for a whole number, "￥{0}".
namespace TextUtils {
void NumRollAnimation(Ref<Label> text, float number, std::string format, std::function<void()> end = nullptr);
void NumRollAnimation(
    Ref<Label> text, float number, float seconds, std::string format, std::function<void()> end = nullptr);
void NumRollAnimation(Ref<Label> text, float from, float to, float seconds, std::string format,
    std::function<void()> end = nullptr); // in whole numbers

void SetPreferredSize(Ref<Label> text, bool setPreferredWidth, bool setPreferredHeight); // of its object
}

// Keeps the words of its object's text in one line: names are not broken.
class TextNonBreakingSpace : public Component {
public:
    static constexpr std::string_view no_breaking_space = "\u00A0";
    void Created() override;
};
