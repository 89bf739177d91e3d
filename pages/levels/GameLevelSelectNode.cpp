/*
 * Opens a picker with one button for each level of a game, made from a template and handed to
 * LevelItem, which starts the game when tapped. A module brings the picture and the texts itself,
 * while the script word looks them up by the game's number before it takes the same path.
 */
#include "pages/levels/GameLevelSelectNode.h"
#include "framework/DisplayTexts.h"
#include "framework/NodeManager.h"
#include "games/framework/SingleGameManager.h"
#include "pages/levels/LevelItem.h"
#include "stage/Driver.h"

COMPONENT(GameLevelSelectNode, Node)

// Nothing in the app leads here; scripts and modules do.
static Ref<GameLevelSelectNode> OpenFromModule(int gameId, Sprite picture, std::string gameName, std::string gameType)
{
    return GameLevelSelectNode::OpenNode(gameId, picture, gameName, gameType);
}
static const HotModule::Word openNode { "GameLevelSelectNode.OpenNode", OpenFromModule };

static Ref<GameLevelSelectNode> OpenLevelPicker(int gameId)
{
    const SingleGameManager& games = SingleGameManager::Instance();
    const std::string id = std::to_string(gameId);
    return GameLevelSelectNode::OpenNode(
        gameId, games.GetGameIcon(id), games.GetGameName(id), games.GetGameAbilityIDByGameIdName(id));
}
static const Driver::Word open { "open_level_picker", OpenLevelPicker };

Ref<GameLevelSelectNode> GameLevelSelectNode::OpenNode(
    int gameId, const Sprite& picture, const std::string& gameName, const std::string& gameType)
{
    HOTFIX_STATIC(gameId, picture, gameName, gameType);
    NodeManager::CloseNode<GameLevelSelectNode>(false); // that of another game
    const Ref<GameLevelSelectNode> node = NodeManager::OpenNode<GameLevelSelectNode>();
    if (!node)
        return nullptr;
    // The ability comes as text and is turned into a number to find its colours, of which the
    // second is used. Text that doesn't begin with a number counts as 0.
    const std::string ability = SingleGameManager::Instance().GetGameAbilityIDByGameId(std::to_string(gameId));
    for (const Ref<Picture>& ground : node->grounds)
        ground->SetColor(RuntimeTool::BrainColor(std::atoi(ability.c_str()))[1]);
    node->icon->SetSprite(picture);
    node->nameText->SetText(gameName);
    node->typeText->SetText(gameType);
    const int count = SingleGameManager::CountLevels(gameId);
    // Levels count from 1, so a count of 3 gives buttons 1, 2 and 3, and a count of 0 leaves the
    // picker without any. The number is both the object's name and the text on the button.
    for (int level = 1; level <= count; ++level) {
        const Ref<Object> made = node->itemTf->Copy(node->itemParent);
        made->name = std::to_string(level);
        made->SetActive(true);
        made->Find<LevelItem>()->InitData(made->name, gameId, level, count, gameName);
    }
    return node;
}
