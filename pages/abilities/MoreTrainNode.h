#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class GameItem;
class HelpTip;
struct AbilityData;
namespace protocol {
class Msg_S2C;
class TaskGame;
}

// Today's games for one ability. One button starts the next of them.
class MoreTrainNode : public Node {
public:
    FIELDS(btnHelp, btnStart, titleText, desText, icon, gamesContent, gameItem, helpTip, loading, noGames)
    METHODS(RefreshView, REQUEST_TASK_GAMES_C2S, REQUEST_TASK_GAMES_S2C, StartGame, OpenHelp, ShowNoGames)

    void Init() override;
    void Open() override;
    void RefreshView();
    void REQUEST_TASK_GAMES_C2S();
    void REQUEST_TASK_GAMES_S2C(const protocol::Msg_S2C& msg);
    void StartGame(const protocol::TaskGame& game);
    void OpenHelp();
    void ShowNoGames();

    AbilityData* data = nullptr;

private:
    Ref<Object> btnHelp, btnStart, gamesContent;
    Ref<Object> loading, noGames; // in place of the games
    Ref<Label> titleText, desText;
    Ref<Picture> icon;
    Ref<GameItem> gameItem;
    Ref<HelpTip> helpTip;
};
