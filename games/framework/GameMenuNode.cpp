/*
 * Runs the menu over a game, where the player restarts, leaves or continues. The choices go
 * through Exit, which plays the closing track and does the work at its end; only leaving a
 * tutorial goes without it. The end of track 0 sets isCanClick and Exit clears it, so a choice
 * made while a track still runs is dropped.
 */
#include "games/framework/GameMenuNode.h"
#include "framework/AudioManager.h"
#include "framework/NodeManager.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "net/OfflineManager.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"

COMPONENT(GameMenuNode, Node)

void GameMenuNode::OpenMenu()
{
    HOTFIX_STATIC();
    OfflineManager::Instance()->RefreshOffline(); // Play goes on without a network: no alert covers the menu.
    NodeManager::OpenFloatNode<GameMenuNode>();
}

void GameMenuNode::Init()
{
    HOTFIX();
    Node::Init();
    ca->pointAnimationList[0].endAction.Set(this, [this] { isCanClick = true; });
    UIUtils::OnClick(btnReset, [this] { Restart(); });
    UIUtils::OnClick(btnExitGame, [this] { Leave(); });
    UIUtils::OnClick(closeBtn, [this] { Continue(); });
    UiEventListener::Get(bg)->onClick.Set(this, [this](Ref<Object>) { Exit([this] { Close(true); }); });
}

void GameMenuNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

void GameMenuNode::Exit(std::function<void()> action)
{
    HOTFIX(action);
    if (!isCanClick)
        return;
    // Cleared before the track starts, so that a second tap during it can't replace the action.
    isCanClick = false;
    ca->pointAnimationList[1].endAction.Set(this, std::move(action));
    ca->PlayPoint(1);
}

static bool IsTutorial()
{
    // Without a root node there is no tutorial, and no step is read.
    const Ref<SingleGameRootNode> root = SingleGameManager::Instance().gameRootNode;
    return root && root->currentTeachStep;
}

static void HideTutorialEffects()
{
    if (IsTutorial())
        GameMenuNode::hideTutorialEffects();
}

void GameMenuNode::Restart()
{
    HOTFIX();
    AudioManager::Instance()->ClearAllTempAudio();
    HideTutorialEffects();
    Exit([this] {
        Close(true);
        SingleGameManager& games = SingleGameManager::Instance();
        // Holds only the manager and nothing of the menu, so it can still be called once Close has
        // run.
        const auto again = [&games] {
            games.GameExit(true, true);
            games.GameReset();
        };
        // A task's game goes on as long as nothing can take its place.
        games.IsTask() ? SingleGameManager::WithNetwork(games.gameRootNode, again) : again();
    });
}

void GameMenuNode::Leave()
{
    HOTFIX();
    AudioManager::Instance()->ClearAllTempAudio();
    AudioManager::Instance()->StopAll();
    // A tutorial is left for the next round, not out of the game. HideTutorialEffects looks at the
    // tutorial step again, so it runs before GameNextRound moves on.
    if (IsTutorial()) {
        Close(true);
        HideTutorialEffects();
        SingleGameManager::Instance().GameNextRound();
        return;
    }
    Exit([this] {
        Close(true);
        SingleGameManager::Instance().GameExit(true, false);
    });
}

void GameMenuNode::Continue()
{
    HOTFIX();
    HideTutorialEffects();
    Exit([this] { Close(true); });
}
