/*
 * Plays rounds in which one tile differs from the rest. BuildBoard asks the controller for looks,
 * makes as many tiles of each as it counts and keeps the single one in Answer; OnTapped then sorts
 * a tap into right, wrong with a new board, or wrong with the same board. The signs take a
 * callback that carries the game on, so BuildBoard runs when a round loads and again after
 * answers. NextPiece reads Answer, so a board must have been built before.
 */
#include "games/game1/Game1Node.h"
#include "framework/InputUtils.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Layout.h"
#include "stage/Random.h"
#include "widgets/Liangliang.h"
#include <fmt/format.h>

COMPONENT(Game1Node, SingleGameBase)

void Game1Node::LoadRoundScene()
{
    HOTFIX();
    BuildBoard();
}

void Game1Node::RoundStart()
{
    HOTFIX();
    itemsContainer->object->SetActive(true);
    PlayBeside("GameEnterOrExit");
}

void Game1Node::RoundOver()
{
    HOTFIX();
    itemsContainer->object->SetActive(false);
}

std::string Game1Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount));
}

Ref<Object> Game1Node::NextPiece()
{
    HOTFIX();
    return Answer->object;
}

// ---- The board ----

void Game1Node::BuildBoard()
{
    HOTFIX();
    const Ref<Object> board = itemsContainer->object;
    UIUtils::DestroyChildren(board);
    // HopTo moved this picture out of the container, so DestroyChildren does not reach it.
    if (found)
        found->Destroy();
    controller = { int(allPossibleColors.size()), int(allPossibleTextures.size()) };
    const std::vector<Game1ItemModel> looks = controller.GetSubRoundItemModels(Round());
    Want(!looks.empty(), "生成失败"); // It begins anew, with the app's own tables.

    constexpr float space = 10;
    // The smallest square that holds them all: 7 tiles give a side of 3, so 2 of its 9 places stay
    // empty. A board 620 wide keeps 600 after two gaps, which makes cells 200 wide.
    const int side = int(std::ceil(std::sqrt(float(Round().itemCount))));
    const Vec2 room = board->Size() - Vec2 { space, space } * float(side - 1);
    itemsContainer->spacing = { space, space };
    itemsContainer->columns = side;
    itemsContainer->cell = { std::floor(room.x / float(side)), std::floor(room.y / float(side)) };
    for (const Game1ItemModel& look : looks) {
        for (int i = 0; i < look.Count; ++i) {
            const Ref<Game1Item> tile = AddTile(itemsContainer->cell);
            tile->Show(allPossibleColors[look.ColorIndex], allPossibleTextures[look.TextureIndex], look.RotateType);
            tile->ItemType = look.IsAnswer ? Game1ItemType::Answer : Game1ItemType::NonAnswer;
            if (look.IsAnswer)
                Answer = tile;
        }
    }
    while (board->ChildCount() < side * side) { // A place that stays empty
        // ItemType keeps its default, Placeholder, so OnTapped ignores this tile.
        const Ref<Game1Item> place = AddTile(itemsContainer->cell);
        place->object->name = "item (占位)";
        place->object->ChildAt(0).SetActive(false);
    }
    // Empty places are moved as well, so the gaps do not gather at the end.
    for (const Ref<Object>& tile : board->Children())
        tile->SetIndex(Random::Below(side * side));
    PlayBeside("GameDelete"); // A temporary sound would cut the praise.
    if (std::ranges::any_of(
            looks, [](const Game1ItemModel& look) { return look.RotateType != Game1ItemRotateType::None; }))
        Start(TellOfTurns());
}

// The sentence comes first, and praise.
Routine Game1Node::TellOfTurns()
{
    WAIT(While([this] { return !Interactable || IsSpeaking() || Clock::now < answersUntil; }));
    Explain("Game1Turn", "30021001040");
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

// ---- Answers ----

void Game1Node::OnTapped(Ref<Game1Item> tile)
{
    HOTFIX(tile);
    // A second finger on the board makes the tap void, so pressing several tiles at once finds
    // nothing.
    if (!Interactable || InputUtils::GetTouchCount(*itemsContainer->object) > 1
        || tile->ItemType == Game1ItemType::Placeholder)
        return;
    if (tile->ItemType == Game1ItemType::Answer)
        OnAnswerClick(tile);
    else if (Round().isRefresh)
        OnIncorrectAnswerClickWhenRefresh(tile);
    else
        OnIncorrectAnswerClickWhenContinue(tile);
}

void Game1Node::OnAnswerClick(Ref<Game1Item> tile)
{
    HOTFIX(tile);
    ShowRight(tile->object, [this] { BuildBoard(); });
    Praise();
    RightAction(1, -1);
    // The state is read after RightAction, so that a change made there already counts.
    if (gameRoot->curGameState != SingleGameStatu::GamePlaying) // The last one goes to who was looking for it.
        found = tile->HopTo(liangliang->object);
}

void Game1Node::OnIncorrectAnswerClickWhenRefresh(Ref<Game1Item> tile)
{
    HOTFIX(tile);
    // The new board has to wait for both signs, because BuildBoard destroys the tiles they are
    // shown on.
    ShowMistake(tile, [this] { // The right one shows itself before all change.
        ShowMissed(Answer->object, [this] { BuildBoard(); });
    });
}

void Game1Node::OnIncorrectAnswerClickWhenContinue(Ref<Game1Item> tile)
{
    HOTFIX(tile);
    // Nothing follows the sign: the board and Answer stay as they are, and the next tap is judged
    // by them.
    ShowMistake(tile, [] {});
}

void Game1Node::ShowMistake(Ref<Game1Item> tile, std::function<void()> then)
{
    redFlash->SetActive(true);
    ShowWrong(tile->object, std::move(then));
    PlayTempSound(fmt::format("GameVoice_0{}", Random::Between(5, 7)));
    WrongAction(1, -1);
}
