#pragma once
#include "framework/Node.h"
#include "games/framework/HardGroup.h"
#include "stage/Group.h"
#include "stage/Label.h"

namespace protocol {
class GameLevelStatus;
class Msg_S2C;
}

// All levels of a game below each other, with their stars. It begins at the one that comes next.
class GameLVListNode : public Node {
public:
    FIELDS(title, content, groupParent, groupTf, btnTeach, specialBtn, lvItems)
    METHODS(OpenLVListNode, OpenSpecialNode, IsOpenSpecial, OnlineFill, StartLevel)
    STATE(hardGroups, levels, gameLevelStatus, gameId, ChooseGame)

    GameLVListNode();
    ~GameLVListNode() override;
    static Ref<GameLVListNode> OpenLVListNode(int gameId);

    void Init() override;
    void IntoOutLine() override;
    void Close(bool isActiveClose) override; // also while a level is on its way
    void OpenSpecialNode();
    bool IsOpenSpecial() const;

private:
    void Fill();
    void Send();
    void OfflineFill(float delay);
    void OnlineFill(const protocol::Msg_S2C& answer);
    void StartLevel(int level);
    Routine ScrollTo(int level, float delay);

    Ref<Label> title;
    Ref<Group> content; // clear until the list is ready
    Ref<Object> groupParent, groupTf, btnTeach, specialBtn;
    std::vector<Ref<HardGroup>> hardGroups;
    std::vector<Ref<LvItem>> lvItems;
    FreeLevels levels;
    std::vector<protocol::GameLevelStatus> gameLevelStatus;
    int gameId = 0;
    bool ChooseGame = true;
};
