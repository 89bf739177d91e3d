#pragma once
#include "stage/Object.h"

// The looks of a screen, as a game board by day and by night. Each configuration names one target and gives it one
// theme for each look:
//
//     Board  ConfigHandler
//       - configs target=Cell component=Picture
//         - themes  values="color=#FFC940"
//         - themes  values="color=#8E7AE4 sprite=./night"
//
// Without a component the values are those of the object itself. Whole animations are taken from another object's
// component of the same class: like=Night.
struct Theme {
    FIELDS(values, like)
    std::string values;
    Ref<Object> like;
};

struct ThemeConfig {
    FIELDS(target, component, themes)
    Ref<Object> target;
    std::string component;
    std::vector<Theme> themes;
    void Apply(int index) const; // throws for an index without a theme, and for a target that is gone
};

class ConfigHandler : public Component {
public:
    FIELDS(themeIndex, configs)
    METHODS(ThemeIndex, SetThemeIndex, ApplyTheme, ValidThemeCount)
    void Created() override { ApplyTheme(themeIndex); }

    int ThemeIndex() const { return themeIndex; }
    void SetThemeIndex(int index);
    void ApplyTheme(int index);
    int ValidThemeCount() const; // as many as every configuration has

private:
    int themeIndex = 0;
    std::vector<ThemeConfig> configs;
};

// Values that exist only to be themed; the game's code reads them.
class ColorOwner : public Component {
public:
    FIELDS(description, color)
    std::string description = "描述（这个值不影响逻辑）";
    Color color;
};
class StringOwner : public Component {
public:
    FIELDS(string)
    std::string string;
};
