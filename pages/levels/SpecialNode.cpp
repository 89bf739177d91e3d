/*
 * Shows a game's special levels, sorted into three groups by difficulty. OpenSepcialNode sets the
 * game, lets Fill create the items and decide which are open, and then lets SelectType bring up
 * the tab of the level played last. A tap goes from the item to the StartLevel of the node above
 * it. This leaves isOpenSpecial set in SingleGameManager, by which the level list and SelectType
 * know that the child comes back from here.
 */
#include "pages/levels/SpecialNode.h"
#include "content/Table.h"
#include "framework/NodeManager.h"
#include "games/framework/GameReadyNode.h"
#include "games/framework/LvItem.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
#include "widgets/UiEventListener.h"

COMPONENT(SpecialItem, Component)
COMPONENT(SpecialGroup, Component)
COMPONENT(SpecialNode, Node)

static const Table titles { "SpecialConfig", { { "Name" } } };

// Fills GameReadyNode's openSpecial with the opening of this node, so that it can be called from
// there without knowing SpecialNode.
static const Filler opened(GameReadyNode::openSpecial,
    [](int gameId, const std::vector<protocol::GameLevelStatus>& enabled,
        const std::optional<OutLineGameManager::Model>& offline) {
        SpecialNode::OpenSepcialNode(gameId, enabled, offline);
    });

// ---- A level ----

void SpecialItem::Init(bool open, int level, int game, const std::string& title)
{
    HOTFIX(open, level, game, title);
    gameId = game;
    lockIcon->SetActive(!open);
    arrowIcon->SetActive(open);
    lvTxt->SetText(std::to_string(level) + ".");
    titleTxt->SetText(title);
    words->SetOpacity(open ? 1 : 0.75f);
    UiEventListener::Get(object, "ButtonClick")->onClick.Set<&SpecialItem::OnClick>(this);
}

void SpecialItem::OnClick()
{
    HOTFIX();
    // The lock icon set in Init is the item's only record of whether the level is open, so
    // changing its visibility also changes what a tap does.
    if (lockIcon->IsActive())
        LvItem::TellWhyLocked();
    else
        object->FindAbove<SpecialNode>()->StartLevel(lvIdNum);
}

// Adds to the items already there, because several ranges can share one group. After 1 to 10 and
// then 31 to 40 it holds 20 items, while minLv and maxLv tell only of the last range. The level
// number is set here, since SpecialItem::Init uses its own only for the text.
void SpecialGroup::Init(int first, int last)
{
    HOTFIX(first, last);
    minLv = first;
    maxLv = last;
    for (int level = first; level <= last; ++level) {
        const Ref<Object> made = itemTf->Copy(itemParent);
        made->SetActive(true);
        lvItems.push_back(made->Find<SpecialItem>());
        lvItems.back()->lvIdNum = level;
    }
}

// ---- All of them ----

Ref<SpecialNode> SpecialNode::OpenSepcialNode(int gameId, const std::vector<protocol::GameLevelStatus>& enabled,
    const std::optional<OutLineGameManager::Model>& offline)
{
    HOTFIX_STATIC(gameId, enabled, offline);
    NodeManager::CloseNode<SpecialNode>(false); // that of another game
    const Ref<SpecialNode> node = NodeManager::OpenNode<SpecialNode>();
    if (!node)
        return nullptr;
    node->gameId = gameId;
    std::vector<int> open;
    for (const protocol::GameLevelStatus& level : enabled)
        open.push_back(level.gamelevel());
    // Fill reads the groups in which SelectType then looks for the level played, so it has to come
    // first.
    node->Fill(open, offline);
    node->SelectType();
    return node;
}

void SpecialNode::Init()
{
    HOTFIX();
    Node::Init();
    // Gives back what StartLevel took, when a game could not be started.
    SingleGameManager::Instance().onNotStarted.Add(this, [this] { ChooseGame = true; });
}

void SpecialNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

void SpecialNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    Node::Close(isActiveClose);
    SingleGameManager::Instance().CancelStart();
}

void SpecialNode::Fill(const std::vector<int>& enabled, const std::optional<OutLineGameManager::Model>& offline)
{
    levels.ReadGroups(gameId);
    levels.ReadLock(gameId, FreeLevels::AgeOfChild());
    for (const HardGroupModel& model : levels.groups) {
        if (!model.IsDisplay)
            continue;
        // Grades 2 and 3 have groups of their own; whatever else the table holds goes to the
        // simple one.
        const Ref<SpecialGroup> group = model.gameGrade == 2 ? mediumGroup
            : model.gameGrade == 3                           ? difficultyGroup
                                                             : simplenessGroup;
        // The group may hold items of an earlier range. If it had 10 and gets 5 more, only those
        // from index 10 on are added, so that none stands in lvItems twice.
        const size_t before = group->lvItems.size();
        group->Init(model.minLv, model.maxLv);
        lvItems.insert(lvItems.end(), group->lvItems.begin() + ptrdiff_t(before), group->lvItems.end());
    }
    // Titles go by position among the displayed levels, not by level number: if the first
    // displayed level is 5, it gets the first row. Levels beyond the last row, or all of them if
    // the table can't be read, have an empty title.
    const std::optional<Json> names = GetJsonData("SpecialConfig");
    for (size_t i = 0; i < lvItems.size(); ++i) {
        const int level = lvItems[i]->lvIdNum;
        // With results from the device, either of the two offline checks is enough to open a
        // level, and enabled isn't asked at all.
        const bool isOpen = offline ? levels.IsOpenOffline(level, gameId) || levels.IsOpenOffline(level, *offline)
                                    : levels.IsOpen(level, enabled);
        lvItems[i]->Init(
            isOpen, level, gameId, names && i < names->Count() ? (*names)[i].TryGetString("Name", "") : "");
    }
}

void SpecialNode::SelectType()
{
    HOTFIX();
    SingleGameManager& games = SingleGameManager::Instance();
    // The flag is taken back as it is read, so it chooses a tab only once and the next opening
    // starts with the usual one.
    if (!std::exchange(games.isOpenSpecial, false))
        return;
    const auto played = std::ranges::find_if(levels.groups,
        [&](const HardGroupModel& group) { return group.minLv <= games.level && games.level <= group.maxLv; });
    // If level 14 was played and the group from 11 to 20 has grade 2, index 1 picks mediumTog. A
    // level outside all groups gives grade 0, and the tabs stay as they are.
    const int grade = played == levels.groups.end() ? 0 : played->gameGrade;
    if (grade >= 1 && grade <= 3)
        std::array { simpLenessTog, mediumTog, difficultyTog }[size_t(grade - 1)]->Set(true);
}

void SpecialNode::StartLevel(int level)
{
    HOTFIX(level);
    if (!std::exchange(ChooseGame, false))
        return;
    // Set before the request, so that it is already there when the child comes back from the game.
    SingleGameManager::Instance().isOpenSpecial = true;
    SingleGameManager::Instance().RequestStartGame(protocol::GAME_MODE_FREE, gameId, level);
}
