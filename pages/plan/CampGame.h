#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

// A game in the report of a camp's day, with the abilities that it trains
class CampGame : public Component {
public:
    FIELDS(icon, gameName, abs)
    METHODS(Init)
    void Init(int gameId);

private:
    Ref<Picture> icon;
    Ref<Label> gameName;
    std::vector<Ref<Label>> abs;
};
