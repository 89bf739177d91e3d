#include "games/game1/Game1Node.h"
#include "framework/InputUtils.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Layout.h"
#include "stage/Random.h"
#include <fmt/format.h>

COMPONENT(Game1Node, SingleGameBase)

void Game1Node::RoundStart()
{
    HOTFIX();
    itemsContainer->object->SetActive(true);
    PlayTempSound("GameEnterOrExit");
    isRoundOn = true;
    Interactable = isBoardNew; // else the next board opens it
}

void Game1Node::RoundOver()
{
    HOTFIX();
    isRoundOn = Interactable = false;
    itemsContainer->object->SetActive(false);
}

std::string Game1Node::GetDepValue()
{
    HOTFIX();
    const float time = TimeSpent();
    return fmt::format("{}", time > 0 ? float(gameModel->allRightCount) / time : 0);
}

// With a countdown the child finds as many as it can.
bool Game1Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    const int target = gameModel->gameConfig.roundConfig->curRoundTargetCount;
    if (!gameRoot->IsEnableFailure())
        return target > 0 && gameModel->curRoundRightCount >= target;
    return !isRightAction && SingleGameBase::IsRoundOver(false);
}

// ---- The board ----

void Game1Node::BuildBoard()
{
    HOTFIX();
    const Ref<Object> board = itemsContainer->object;
    UIUtils::DestroyChildren(board);
    const Game1Controller controller { int(allPossibleColors.size()), int(allPossibleTextures.size()) };
    const std::vector<Game1ItemModel> looks = controller.GetSubRoundItemModels(Round());
    if (looks.empty()) {
        TipManager::OpenTip(TipType::SimpleTip, "生成失败", 3);
        SingleGameManager::Instance().GameExit(true, false);
        return;
    }

    constexpr float space = 10;
    const int side = int(std::ceil(std::sqrt(float(Round().itemCount))));
    const Vec2 room = board->Size() - Vec2 { space, space } * float(side - 1);
    itemsContainer->spacing = { space, space };
    itemsContainer->columns = side;
    itemsContainer->cell = { std::floor(room.x / float(side)), std::floor(room.y / float(side)) };
    for (const Game1ItemModel& look : looks) {
        for (int i = 0; i < look.Count; ++i) {
            const Ref<Game1Item> tile = AddTile(itemsContainer->cell);
            tile->Show(allPossibleColors[size_t(look.ColorIndex)], allPossibleTextures[size_t(look.TextureIndex)],
                look.RotateType);
            tile->ItemType = look.IsAnswer ? Game1ItemType::Answer : Game1ItemType::NonAnswer;
            if (look.IsAnswer)
                Answer = tile;
        }
    }
    while (board->ChildCount() < side * side) { // A place that stays empty
        const Ref<Game1Item> place = AddTile(itemsContainer->cell);
        place->object->name = "item (占位)";
        place->object->ChildAt(0).SetActive(false);
    }
    for (const Ref<Object>& tile : board->Children())
        tile->SetIndex(Random::Below(side * side));
    PlayTempSound("GameDelete");
    isBoardNew = true;
    Interactable = isRoundOn;
}

Ref<Game1Item> Game1Node::AddTile(Vec2 cell)
{
    const Ref<Object> made = itemTemplate->Copy(itemsContainer->object);
    made->SetSize(cell);
    made->SetActive(true);
    const Ref<Game1Item> tile = made->Find<Game1Item>();
    tile->onTapped.Add<&Game1Node::OnTapped>(this);
    return tile;
}

void Game1Node::BuildLater(float seconds)
{
    AfterReal(seconds, [this] {
        if (isRoundOn)
            BuildBoard();
    });
}

// ---- Answers ----

void Game1Node::OnTapped(Ref<Game1Item> tile)
{
    HOTFIX(tile);
    if (!Interactable || InputUtils::GetTouchCount() > 1 || tile->ItemType == Game1ItemType::Placeholder)
        return;
    Interactable = false;
    tile->ShowClick();
    if (tile->ItemType == Game1ItemType::Answer)
        OnAnswerClick(tile);
    else
        OnIncorrectAnswerClick(tile);
}

// The friend beside the board shows what it thinks of it.
void Game1Node::React(Ref<CommonAnimationNew> reaction, std::function<void()> then)
{
    idle->SetActive(false);
    reaction->lastEndAction.Set(this, [this, then = std::move(then)] {
        idle->SetActive(true);
        then();
    });
    reaction->object->SetActive(true);
}

void Game1Node::OnAnswerClick(Ref<Game1Item> tile)
{
    HOTFIX(tile);
    PlayTempSound(fmt::format("GameVoice_0{}", Random::Between(1, 4))); // It begins with the chime.
    tile->ShowCorrect();
    gameRoot->PlayRightEffect(tile->object);
    isBoardNew = false;
    React(correctCA, [this] {
        if (!isRoundOn) // The time ended meanwhile, and the result is out.
            return;
        RightAction(1, -1);
        BuildLater(0.5f);
    });
}

void Game1Node::OnIncorrectAnswerClick(Ref<Game1Item> tile)
{
    HOTFIX(tile);
    PlayTempSound(fmt::format("GameVoice_0{}", Random::Between(5, 7)));
    redFlash->SetActive(true);
    if (Round().isRefresh) {
        Answer->ShowCorrect(); // It shows itself before all change.
        isBoardNew = false;
        React(incorrectCA, [] {});
        BuildLater(1.5f);
    } else {
        tile->ShowIncorrect();
        React(incorrectCA, [this] { Interactable = isRoundOn; });
    }
    WrongAction(1, -1);
}
