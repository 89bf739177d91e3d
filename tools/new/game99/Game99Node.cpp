/*
 * Shows one board of tiles and answers taps on them. InitGameDataAndPnl binds each tile's listener
 * to its index, and LoadRoundScene has the controller draw a star and dresses the tiles to match.
 * A right tap brings the next board once ShowRight calls back; a wrong one leaves the board as it
 * is.
 */
#include "games/game99/Game99Node.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game99Node, SingleGameBase)

static void CheckRound(const Game99Round& round, const TableCheck&) { WantBetween("tiles", round.tiles, 2, 4); }
static const Table rounds { "Game99_*PassConfig", ColumnsOf<Game99Round>(), CheckEach<Game99Round, CheckRound> };

void Game99Node::InitGameDataAndPnl()
{
    HOTFIX();
    for (int i = 0; i < int(tiles.size()); ++i)
        UiEventListener::Get(tiles[i]->object)->onClick.Add(this, [this, i](Ref<Object>) { OnTapped(i); });
}

void Game99Node::LoadRoundScene()
{
    HOTFIX();
    controller.NewBoard(Round().tiles);
    for (int i = 0; i < int(tiles.size()); ++i) {
        // With three tiles in the round, 0 to 2 are shown and the others hidden.
        tiles[i]->object->SetActive(i < Round().tiles);
        tiles[i]->SetSprite(controller.IsRight(i) ? star : other);
    }
}

std::string Game99Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount));
}

void Game99Node::OnTapped(int tile)
{
    HOTFIX(tile);
    if (!Interactable)
        return;
    const Ref<Object> tapped = tiles[tile]->object;
    if (controller.IsRight(tile)) {
        ShowRight(tapped, [this] { LoadRoundScene(); });
        RightAction(1, -1);
    } else {
        ShowWrong(tapped);
        WrongAction(1, -1);
    }
}
