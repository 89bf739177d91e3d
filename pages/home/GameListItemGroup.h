#pragma once
#include "pages/home/GameListPanl.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "widgets/GradientColor.h"

// The games that train one ability
class GameListItemGroup : public Component {
public:
    FIELDS(title, plaque, icon, help, items, itemTemplate, noGames, icons, colors, data, listItems)
    METHODS(Init, ChoseGame, ShowProgress)

    void Init();                    // with its `data`
    bool ChoseGame(int gameId = 0); // taps it, or the one that was played last; false: it is not here
    void ShowProgress(int gameId, int done, int all);

    GameListModel data;

private:
    void BindHelp();

    Ref<Label> title;
    Ref<UiEffect::GradientColor> plaque;
    Ref<Picture> icon;
    Ref<Object> help, items, itemTemplate;
    Ref<Object> noGames; // in place of the games as long as there are none
    // Of attention, language, reaction, memory, observation and thinking
    std::vector<Sprite> icons;
    // In pairs of attention, language, reaction, observation, memory and thinking
    std::vector<Color> colors;
    std::vector<Ref<GameListItem>> listItems;
};
