/*
 * Holds the rules of a road puzzle: which sides a tile opens, when it lies right, how a board is
 * mixed up and what a tap turns. The constructor reads a whole road, MixUp links its tiles and
 * then turns half of them, and Click turns on from there. Both go through Rotate, so a mixed board
 * is made of moves that a player could make, too. Next, CheckVictory and IsJoined only read the
 * same items. The links must not form a ring, as Moves and Next rely on that.
 */
#include "games/game15/Game15Model.h"
#include "content/Table.h"
#include "games/framework/GameMap.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>

static void CheckBoards(const TableCheck& check)
{
    for (size_t i = 0; i < check.rows.Count(); ++i) {
        try {
            const GameMapModel size = GameMap::SizeIn(check, check.rows[i]["map"].TryGetInt("MapId", 1));
            const Game15Model board(check.rows[i], size.mapRow, size.mapColumn);
            for (const auto end : { &Game15ItemModel::IsStart, &Game15ItemModel::IsEnd })
                Want(std::ranges::count(board.items, true, end) == 1, "a road has one start and one end");
            for (const Game15ItemModel& item : board.items) {
                WantBetween("ItemType", item.ItemType, Straight, Turn);
                WantBetween("ImageIndex", item.ImageIndex, 0, item.ItemType == Straight ? 1 : 3);
                // The constructor has added 4 and taken the remainder by 4: a −1 in the table is 3
                // by now and passes, while −5 has become −1 and is caught here.
                WantBetween("OriginalRotate", item.OriginalRotate, 0, 3);
            }
        } catch (const std::exception& mistake) {
            check.complain(i, mistake.what());
        }
    }
}
static const Table boards { "Game15MapDataConfig", { { "map" }, { "items" } }, CheckBoards };

bool Game15ItemModel::IsRecover() const
{
    HOTFIX();
    const int turns = ItemType == Straight ? 2 : 4; // After half a turn a straight road leads on, too.
    // A straight tile with OriginalRotate 3 is right at 1 and at 3, as both leave 1 when divided
    // by 2. A turn is right at 3 alone.
    return RotateNumber % turns == OriginalRotate % turns;
}

bool Game15ItemModel::IsOpen(int side) const
{
    HOTFIX(side);
    return side == RotateNumber || side == (RotateNumber + (ItemType == Straight ? 2 : 1)) % 4;
}

Game15Model::Game15Model(const Json& row, int rows, int columns)
    : items(RowsOf<Game15ItemModel>(row["items"]))
    , columns(columns)
{
    items.resize(std::min(items.size(), size_t(rows * columns)));
    for (Game15ItemModel& item : items)
        item.RotateNumber = item.OriginalRotate = (item.OriginalRotate + 4) % 4;
}

// ---- How it is mixed up ----

void Game15Model::MixUp(const Game15Round& round)
{
    HOTFIX(round);
    BindAllItemLinkedList(round);
    AssignItemsRotateNum(Random::Between(round.MinRoatationCount, round.MaxRoatationCount));
}

void Game15Model::BindAllItemLinkedList(const Game15Round& round)
{
    HOTFIX(round);
    const int count = int(items.size());
    std::vector<int> partners(items.size());
    // With 9 tiles, InfluenceOne 3 and InfluenceFour 2 the shares are 0, 0, 0, 3, 3 and four times
    // 1 or 2. If the two numbers ask for more than the board has, the lone tiles are served first.
    const int alone = std::clamp(round.InfluenceOne, 0, count),
              four = std::clamp(round.InfluenceFour, 0, count - alone);
    for (int i = alone; i < count; ++i)
        partners[i] = i < alone + four ? 3 : Random::Between(1, 2);
    std::ranges::shuffle(partners, Random());
    for (int tile = 0; tile < count; ++tile) {
        std::vector<int> others;
        for (int other = 0; other < count; ++other)
            if (other != tile && !Moves(other, tile)) // So there is an order in which to mend it.
                others.push_back(other);
        std::ranges::shuffle(others, Random());
        others.resize(std::min(others.size(), size_t(partners[tile])));
        items[tile].LinkedItemList = others;
    }
}

bool Game15Model::Moves(int tile, int other) const
{
    // This ends because BindAllItemLinkedList closes no ring; in a ring it would call itself for
    // ever.
    return std::ranges::any_of(
        items[tile].LinkedItemList, [&](int linked) { return linked == other || Moves(linked, other); });
}

// Half of the tiles are turned, by one to three quarter turns each.
void Game15Model::AssignItemsRotateNum(int turns)
{
    HOTFIX(turns);
    const size_t half = items.size() / 2;
    constexpr int most = 3, tries = 100;
    if (turns <= int(half))
        return WriteLog(LogKind::Error, "Game15 挑战配表错误");
    std::vector<int> tiles(items.size());
    std::iota(tiles.begin(), tiles.end(), 0);
    const std::vector<Game15ItemModel> whole = items;
    for (int i = 0; i < tries; ++i) {
        items = whole;
        std::vector<int> counts(half, 1);
        // Of 9 tiles 4 are dealt. For 7 turns, 3 are left once each has got one, which may give 2,
        // 1, 3, 1. The cap of 3 × 4 = 12 also lets the loop end: further turns would find no tile
        // with room for them.
        for (int left = std::min(turns, most * int(half)) - int(half); left > 0;)
            if (int& count = counts[Random::Below(int(half))]; count < most)
                ++count, --left;
        std::ranges::shuffle(tiles, Random());
        for (size_t k = 0; k < half; ++k)
            Rotate(tiles[k], counts[k]);
        // A dull deal is thrown away and the next starts from the whole road again. After the last
        // try the deal stays as it is.
        if (!IsDull({ tiles.begin(), tiles.begin() + int(half) }))
            return;
    }
}

// Too little is wrong, the way is free already, or all that takes others along can be left alone.
bool Game15Model::IsDull(const std::vector<int>& dealt) const
{
    const auto isLinked = [](const Game15ItemModel& item) { return !item.LinkedItemList.empty(); };
    const auto wrong = std::ranges::count_if(items, [](const Game15ItemModel& item) { return !item.IsRecover(); });
    // Dealt turns can cancel out by way of links: a straight tile turned once itself, and once by
    // another that takes it along, has made half a turn and is right again. So the wrong tiles are
    // counted, not the dealt ones.
    return wrong < std::ssize(dealt) || IsJoined()
        || (std::ranges::any_of(items, isLinked) && std::ranges::none_of(dealt, [&](int tile) {
               return isLinked(items[tile]) && !items[tile].IsRecover();
           }));
}

// ---- A tap ----

std::vector<int> Game15Model::Turned(int tile) const
{
    HOTFIX(tile);
    std::vector<int> turned = items.at(tile).LinkedItemList;
    // The tapped tile stands first, as ClickRotate expects it. Only its own links follow, not the
    // links of those.
    turned.insert(turned.begin(), tile);
    return turned;
}

void Game15Model::Click(int tile)
{
    HOTFIX(tile);
    Rotate(tile, 1);
}

void Game15Model::Rotate(int tile, int turns)
{
    for (const int one : Turned(tile))
        items[one].RotateNumber = (items[one].RotateNumber + turns) % 4;
}

int Game15Model::Next() const
{
    HOTFIX();
    for (int tile = 0; tile < std::ssize(items); ++tile) {
        const auto takesAlong = [&](const Game15ItemModel& other) {
            return !other.IsRecover() && std::ranges::find(other.LinkedItemList, tile) != other.LinkedItemList.end();
        };
        // If one wrong tile takes another wrong one along, the first is named: mending it later
        // would turn the second again.
        if (!items[tile].IsRecover() && std::ranges::none_of(items, takesAlong))
            return tile;
    }
    return -1;
}

bool Game15Model::CheckVictory() const
{
    HOTFIX();
    return std::ranges::all_of(items, &Game15ItemModel::IsRecover);
}

bool Game15Model::IsJoined() const
{
    HOTFIX();
    const int start = int(std::ranges::find(items, true, &Game15ItemModel::IsStart) - items.begin());
    for (int first = 0; first < 4; ++first) {
        int at = start, to = first;
        // The number of steps is bounded, as a road that runs in a circle would never come to an
        // end.
        for (size_t i = 0; i < items.size() && items[at].IsOpen(to); ++i) {
            const int next = Neighbour(at, to), back = (to + 2) % 4;
            if (next < 0 || !items[next].IsOpen(back))
                break;
            if (items[next].IsEnd)
                return true;
            at = next;
            // Leaving to the right, side 1, one enters the next tile at side 3. A turn with
            // RotateNumber 3 opens 3 and 0, so the search begins at 0, finds it open and goes on
            // upwards.
            to = (back + 1) % 4;
            while (!items[at].IsOpen(to))
                to = (to + 1) % 4;
        }
    }
    return false;
}

int Game15Model::Neighbour(int tile, int side) const
{
    Want(columns > 0, "no columns");
    const int column = tile % columns + (side == 1) - (side == 3),
              next = tile + (side == 2) * columns - (side == 0) * columns;
    // The column is checked by itself: with 3 columns, tile 5 lies in column 2, and a step to the
    // right gives 3, so the board ends there instead of running on into tile 6 of the next row.
    if (column < 0 || column >= columns || next < 0 || next >= int(items.size()))
        return -1;
    return next - tile % columns + column;
}
