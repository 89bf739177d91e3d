#pragma once
#include "stage/HotFix.h"
#include "stage/Picture.h"

// Shows a game's picture:  Game Picture EvaQuestionGameDisplay GameDisplay=.        display:SetData(7)
class EvaQuestionGameDisplay : public Component {
public:
    FIELDS(GameDisplay, gameId)
    METHODS(SetData)
    void SetData(int id);

private:
    Ref<Picture> GameDisplay;
    int gameId = 0;
};
