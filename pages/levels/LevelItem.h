#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"

// A level to choose from: a tap opens the game right there.
class LevelItem : public Component {
public:
    FIELDS(levelText, gameId, level, maxlevel, gameName)
    METHODS(InitData)

    void InitData(const std::string& text, int game, int lv, int maxLevel, const std::string& name);
    void Started() override;

private:
    Ref<Label> levelText;
    int gameId = 0, level = 0, maxlevel = 0;
    std::string gameName;
};
