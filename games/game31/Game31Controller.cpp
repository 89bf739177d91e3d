#include "games/game31/Game31Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <numbers>

static void CheckSize(const Game31Size& size, const TableCheck&)
{
    constexpr float room = 0.4f; // of the table
    Want(size.CardCount >= 2, "CardCount leaves the table bare");
    WantBetween("CardAreaRatio", size.CardAreaRatio, 0.005, double(room / float(size.CardCount / 2 * 2)));
}

static void CheckGroups(const TableCheck& check)
{
    Want(check.rows.Count() > 0, "there are no cards");
    const std::vector<Game31Group> groups = RowsOf<Game31Group>(check.rows);
    for (size_t i = 0; i < groups.size(); ++i)
        if (std::ranges::none_of(check.Beside("Game31CardConfig").Rows(),
                [&](const Json& card) { return card.TryGetInt("GroupID", 0) == groups[i].ID; }))
            check.complain(i, fmt::format("Game31CardConfig has no cards of the group {}", groups[i].ID));
}
static const Table sizeTable { "Game31SizeConfig", ColumnsOf<Game31Size>(), CheckEach<Game31Size, CheckSize> };
static const Table groupTable { "Game31CardGroupConfig", ColumnsOf<Game31Group>(), CheckGroups };
static const Table cardTable { "Game31CardConfig", { { "GroupID", Table::Repeated }, { "Name" } } };

Game31Controller::Game31Controller(const Json& sizeRows, const Json& groupRows, const Json& cardRows)
    : sizes(RowsOf<Game31Size>(sizeRows))
    , groups(RowsOf<Game31Group>(groupRows))
{
    for (const Json& row : cardRows.Rows())
        names.emplace_back(row.TryGetInt("GroupID", 0), row.TryGetString("Name", ""));
}

void Game31Controller::Deal(int sizeId, const Rect& table)
{
    HOTFIX(sizeId, table);
    const auto size = std::ranges::find(sizes, sizeId, &Game31Size::ID);
    const Game31Size& chosen = size == sizes.end() ? sizes.at(0) : *size;
    group = Linq::Random(groups);
    std::vector<std::string> drawn;
    for (const auto& [id, name] : names)
        if (id == group.ID)
            drawn.push_back(name);
    std::ranges::shuffle(drawn, Random());
    if (size == sizes.end() || std::ssize(drawn) < chosen.CardCount / 2)
        WriteLog(LogKind::Error, "game 31 has too few cards, or no such size: " + std::to_string(sizeId));
    drawn.resize(std::min(drawn.size(), size_t(chosen.CardCount / 2)));

    cards.clear();
    for (int twin = 0; twin < 2; ++twin)
        for (const std::string& name : drawn)
            cards.push_back({ .CardName = name });
    Previous = none;
    side = std::sqrt(table.Width() * table.Height() * chosen.CardAreaRatio);
    for (int attempt = 0; attempt < 100; ++attempt)
        if (GenerateCards(table))
            return;
}

// ---- The table ----

static Vec2 Turned(Vec2 way, float degrees)
{
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return { way.x * std::cos(angle) - way.y * std::sin(angle), way.x * std::sin(angle) + way.y * std::cos(angle) };
}

// Whether no side of one square has all of the other one beyond it
static bool OverLaps(const Game31CardModel& one, const Game31CardModel& other, float side)
{
    const auto isApart = [&](const Game31CardModel& from, const Game31CardModel& to) {
        const Vec2 way = Turned(to.at - from.at, -from.angle);
        const float turned = (to.angle - from.angle) * std::numbers::pi_v<float> / 180;
        const float reach =
            side / 2 * (from.scale + to.scale * (std::abs(std::cos(turned)) + std::abs(std::sin(turned))));
        return std::max(std::abs(way.x), std::abs(way.y)) >= reach;
    };
    return !isApart(one, other) && !isApart(other, one);
}

// Tells whether each card has found a free place.
bool Game31Controller::GenerateCards(const Rect& table)
{
    HOTFIX(table);
    constexpr int maxAttempts = 500;
    constexpr float maxRotation = 90, scaleMin = 0.9f, scaleMax = 1.1f, gap = 12;
    const float minDistance = 0.6f * side;
    bool isFree = true;
    for (size_t i = 0; i < cards.size(); ++i) {
        Game31CardModel& card = cards[i];
        bool isPlaced = false;
        for (int attempt = 0; attempt < maxAttempts && !isPlaced; ++attempt) {
            card.at = { Random::Between(table.min.x + minDistance, table.max.x - minDistance),
                Random::Between(table.min.y, table.max.y - minDistance) };
            card.angle = Random::Between(-maxRotation, maxRotation);
            card.scale = Random::Between(scaleMin, scaleMax);
            isPlaced = std::none_of(cards.begin(), cards.begin() + std::ptrdiff_t(i),
                [&](const Game31CardModel& placed) { return OverLaps(placed, card, side + gap); });
        }
        isFree = isFree && isPlaced;
    }
    return isFree;
}

// ---- The child ----

Game31Controller::Turn Game31Controller::OnCardClick(int card)
{
    HOTFIX(card);
    if (card == Previous)
        return Turn::Nothing;
    if (Previous == none) {
        Previous = card;
        return Turn::First;
    }
    Game31CardModel &one = cards.at(Previous), &other = cards.at(card);
    Previous = none;
    if (one.CardName == other.CardName)
        return Turn::Pair;
    const bool isOneKnown = std::exchange(one.isSeen, true), isOtherKnown = std::exchange(other.isSeen, true);
    return isOneKnown && isOtherKnown ? Turn::KnownMiss : Turn::Miss;
}
