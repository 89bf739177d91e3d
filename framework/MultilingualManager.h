#pragma once
#include "stage/Hook.h"
#include "stage/Label.h"

enum class LanguageType { ChineseSimplified, English };
CHOICES(LanguageType, ChineseSimplified, English)

// All texts by their ids. What is no id is shown as it is, so a plain text can stand wherever an id is expected.
struct MultilingualManager {
    static inline PerRun<::LanguageType> LanguageType { ::LanguageType::ChineseSimplified };

    static void LoadLanguageConfig();
    static std::string GetTextDescribeFromId(std::string_view id);
    static std::string GetTextDescriptionFromId(int id);
    // "Write to 〈OWNER_MAIL〉.": with the words of these ids in their places. A line is left out while one has none.
    static std::string Complete(std::string_view text);

    // The running game's own words come first. The games' framework fills this in.
    static inline Hook<std::string(std::string_view id)> ofRunningGame;
};

// A label that shows the words of an id between "<L>" and "</L>" in its text.
class MultilingualText : public Label {
public:
    FIELDS(isAutoConversion, isAutoAdaptedWidth)
    METHODS(RefreshContent, SetMultilingualID)

    void Started() override;
    void RefreshContent();
    void SetText(std::string_view s) override;
    void SetMultilingualID(std::string_view id);

private:
    bool isAutoConversion = true, isAutoAdaptedWidth = false;
};
