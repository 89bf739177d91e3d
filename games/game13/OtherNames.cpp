#include "for-modules/OtherNames.h"
#include "games/framework/MapFlip.h"
#include "games/game13/Game13Node.h"
#include "games/game13/Game13Teaching.h"
#include "utils/Linq.h"

static Ref<Game13Node> NodeOf(Ref<Game13MapManager> board) { return board->object->FindAbove<Game13Node>(); }

static Routine AllTurnAndGo(Game13MapManager& board, std::function<void()> then)
{
    WAIT(board.PlayExitAnimation());
    then();
}

static Tween TurnBack(Ref<Game13Item> card)
{
    return FlipCard(card, [card] { card->Show(Game13Face::Normal); });
}

OTHER_NAMES(Game13MapManager) = {
    { "Game13MapManager.RefreshMapData", // the board of the round, with new cards
        [](Ref<Game13MapManager> board) {
            NodeOf(board)->LoadRoundScene();
            return board->nowItems;
        } },
    { "Game13MapManager.SearchItem", // from the upper left, rows counted down: 2, -1. None: The board ends there.
        [](Ref<Game13MapManager> board, int column, int row) -> Ref<Game13Item> {
            const int columns = board->gridGroup->columns, place = column - row * columns;
            const bool isThere = column >= 0 && column < columns && row <= 0 && place < int(board->nowItems.size());
            return isThere ? board->nowItems[size_t(place)] : nullptr;
        } },
    { "Game13MapManager.PlayEnterAnimation",
        [](Ref<Game13MapManager> board, Then then) {
            board->PlayEnterAnimation();
            then();
        } },
    { "Game13MapManager.PlayExitAnimation",
        [](Ref<Game13MapManager> board, Then then) { board->Start(AllTurnAndGo(*board, std::move(then))); } },
    // As a card turns that is a target, or back
    { "Game13Item.Flip",
        [](Ref<Game13Item> card, bool isFront) {
            card->Flip(isFront && card->isTarget ? Game13Face::Answer : Game13Face::Normal);
        } },
    { "Game13Item.FlipBack", [](Ref<Game13Item> card, Then then) { TurnBack(card).Then(&*card, std::move(then)); } },
    { "Game13Item.DetFlip",
        [](Ref<Game13Item> card, float seconds, Then then) {
            TurnBack(card).After(seconds).Then(&*card, std::move(then));
        } },
    { "Game13Item.ActivityNormal", [](Ref<Game13Item> card) { card->Show(Game13Face::Normal); } },
    { "Game13Item.ActivityRight", [](Ref<Game13Item> card) { card->Show(Game13Face::Right); } },
    { "Game13Item.GameOverActivityAnswer", [](Ref<Game13Item> card) { card->Show(Game13Face::Answer); } },
};
OTHER_NAMES(Game13Node) = {
    { "Game13MapManager.Flip", // as the levels number the turns, 1 to 4; after so many the child may tap
        [](Ref<Game13MapManager> board, int mode, std::optional<int> left) {
            const Ref<Game13Node> game = NodeOf(board);
            const Game13Round& round = game->Round();
            board->Start(
                FlipMap(*board, mode, left.value_or(1), MapFlips(round.flipMode, round.flipCount, round.isRandom),
                    [game] { game->InRound(0, [game] { game->Interactable = true; }); }));
        } },
    { "Game13Node.GetNextFlipMode", // how the board turns when so many turns of its round are left, this one included
        [](Ref<Game13Node> game, int left) {
            const Game13Round& round = game->Round();
            if (round.isRandom || round.flipMode.empty())
                return Linq::Random(round.flipMode);
            const int modes = int(round.flipMode.size()), turn = (round.flipCount - left + 1) % modes;
            return round.flipMode[size_t(turn + modes) % size_t(modes)]; // The list goes round.
        } },
};

// In the tutorial a card is tapped. Without one it is the card with the star.
static void Tap(Ref<Game13Step> step, Ref<Game13Item> card)
{
    const auto& cards = step->teaching->Find<Game13Teaching>()->map->nowItems;
    (card ? card : *std::ranges::find(cards, true, &Game13Item::isTarget))->Click();
}
static const HotModule::Word steps[] = {
    { "Game13Step.ItemClick", Tap },
    { "Game13Step.ClickItem", Tap },
    { "Game13Step.RightClick", Tap },
};
