#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

// A game in the list: its picture, its name, and how many of its levels are done
class GameListItem : public Component {
public:
    FIELDS(edge, icon, gameName, progress, gameId)
    METHODS(Init, ChooseGame, ShowProgress)

    void Init(int gameId);
    void ChooseGame();
    void ShowProgress(int done, int all);

    int gameId = 0;

private:
    Ref<Picture> edge, icon; // edge: in the colour of what the game trains
    Ref<Label> gameName, progress;
};
