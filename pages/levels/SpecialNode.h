#pragma once
#include "framework/Node.h"
#include "games/framework/FreeLevels.h"
#include "stage/Group.h"
#include "stage/Label.h"
#include "widgets/Tab.h"

namespace protocol {
class GameLevelStatus;
}

// A level with a title: a tap plays it, or tells why it is shut.
class SpecialItem : public Component {
public:
    FIELDS(lockIcon, arrowIcon, lvTxt, titleTxt, words, lvIdNum, gameId)
    METHODS(Init, OnClick)

    void Init(bool open, int level, int game, const std::string& title);
    void OnClick();
    int lvIdNum = 0, gameId = 0;

private:
    Ref<Object> lockIcon, arrowIcon;
    Ref<Label> lvTxt, titleTxt;
    Ref<Group> words; // paler while it is shut
};

// The levels of one difficulty
class SpecialGroup : public Component {
public:
    FIELDS(itemTf, itemParent, minLv, maxLv, lvItems)
    METHODS(Init)

    void Init(int first, int last);
    int minLv = 0, maxLv = 0;
    std::vector<Ref<SpecialItem>> lvItems;

private:
    Ref<Object> itemTf, itemParent;
};

// All levels of a game that has special ones, by difficulty
class SpecialNode : public Node {
public:
    FIELDS(simplenessGroup, mediumGroup, difficultyGroup, simpLenessTog, mediumTog, difficultyTog)
    METHODS(OpenSepcialNode, SelectType, StartLevel)
    STATE(levels, lvItems, gameId, ChooseGame)

    // enabled: what the server says is open. Without a network what is open on this device counts, and this record.
    static Ref<SpecialNode> OpenSepcialNode(int gameId, const std::vector<protocol::GameLevelStatus>& enabled,
        const std::optional<OutLineGameManager::Model>& offline = {});

    void Init() override;
    void IntoOutLine() override;
    void Close(bool isActiveClose) override; // also while a level is on its way
    void SelectType();                       // back from a level: the tab that it is on
    void StartLevel(int level);

private:
    void Fill(const std::vector<int>& enabled, const std::optional<OutLineGameManager::Model>& offline);

    Ref<SpecialGroup> simplenessGroup, mediumGroup, difficultyGroup;
    Ref<Tab> simpLenessTog, mediumTog, difficultyTog;
    FreeLevels levels;
    std::vector<Ref<SpecialItem>> lvItems; // as they are shown
    int gameId = 0;
    bool ChooseGame = true;
};
