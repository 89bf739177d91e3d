#pragma once
#include "stage/Fields.h"
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "stage/ScrollView.h"
#include "stage/Sound.h"

class GameListItem;
class GameListItemGroup;
namespace protocol {
class RequestGameList_S2C;
}

// One ability with its games, a row of the table "GameTypeConfig"
struct GameListModel {
    FIELDS(gameTypeId, gameTypeName, gameTypeOrder, gameIds)
    int gameTypeId = 0; // 10 to 60
    std::string gameTypeName;
    int gameTypeOrder = 0; // from 1
    std::vector<int> gameIds;
};

// The tab of games: those played last, then all of them by what they train, with the levels that are done.
class GameListPanl : public Component {
public:
    FIELDS(scroll, mainContent, m_Obj_Zjzl, noHaveItem, gameListItems, groupTemplate, further, mascot, voiceBars)
    METHODS(OpenGameListNode, RefreshServerData, IsFar, ScrollToTop, KeepPosition, Greet)
    STATE(listModels, gameListItemGroups)

    static inline PerRun<bool> IsCanClick { true }; // false while a game opens: a second tap does nothing

    void Started() override;
    void OpenGameListNode(bool isOpenLvList); // with the game that was left just now
    void RefreshServerData();
    bool IsFar() const; // more than half a screen from the top
    void ScrollToTop();

    void KeepPosition(); // for the next time that it is opened

private:
    void Build();
    Routine RestorePosition();
    void ShowData(const protocol::RequestGameList_S2C& data);
    void Greet(Ref<Sound> voice); // The bars beside 亮亮 move with it.

    Ref<ScrollView> scroll;
    Ref<Object> mainContent;
    Ref<Object> m_Obj_Zjzl, noHaveItem; // what was played last, or that nothing was
    std::vector<Ref<GameListItem>> gameListItems;
    Ref<Object> groupTemplate, mascot;
    std::vector<Ref<Object>> further;   // lists below the groups
    std::vector<Ref<Object>> voiceBars; // move while 亮亮 speaks
    std::vector<GameListModel> listModels;
    std::vector<Ref<GameListItemGroup>> gameListItemGroups; // as they are shown
};
