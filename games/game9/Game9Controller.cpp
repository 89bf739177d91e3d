/*
 * Chooses what to look for and deals every card of the round into two lists, fitting and not
 * fitting. Column then draws from these lists, so a Begin has to come first. Colours and shapes
 * are narrowed down before the wanted model is drawn from them, which makes sure that at least one
 * fitting card exists.
 */
#include "games/game9/Game9Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include <algorithm>
#include <numeric>

// So many of the numbers below `end`, in their order
static std::vector<int> Some(int count, int end)
{
    // Takes numbers out at random until count are left, so they stay ascending: Some(2, 4) may go
    // from 0 1 2 3 over 0 1 3 to 1 3. At least one remains even for a count of 0, and a count
    // above end keeps them all.
    std::vector<int> all(size_t(end), 0);
    std::iota(all.begin(), all.end(), 0);
    while (int(all.size()) > std::max(count, 1))
        all.erase(all.begin() + Random::Below(int(all.size())));
    return all;
}

void Game9Controller::Begin(const Game9Round& with)
{
    constexpr int patience = 20; // There may be no other one.
    const Game9Model last = wanted;
    round = with;
    // The first draw always happens; up to 19 more follow while the result equals the last model.
    // Dealing belongs inside, as each draw has its own colours and shapes.
    for (int draw = 0; draw < patience && (draw == 0 || wanted == last); ++draw) {
        const std::vector<int> backColors = Some(round.backColorCount, backs),
                               shapes = Some(round.textureCount, textures);
        wanted = Draw(backColors, shapes);
        Deal(backColors, shapes);
    }
}

void Game9Controller::Begin(const Game9Round& with, const Game9Model& what)
{
    round = with;
    wanted = what;
    // Nothing is narrowed here: all 6 backs, 4 fores and 9 textures are dealt, 216 cards.
    Deal(Some(backs, backs), Some(textures, textures));
}

Game9Model Game9Controller::Draw(const std::vector<int>& backColors, const std::vector<int>& shapes) const
{
    // The type is read bit by bit: 5 is 1 + 4, so back and texture are fixed and fore stays open.
    // A fixed fore is 0, the white one.
    return {
        .back = round.correctType & 1 ? Linq::Random(backColors) : Game9Model::any,
        .fore = round.correctType & 2 ? 0 : Game9Model::any,
        .texture = round.correctType & 4 ? Linq::Random(shapes) : Game9Model::any,
    };
}

void Game9Controller::Deal(const std::vector<int>& backColors, const std::vector<int>& shapes)
{
    rights.clear();
    wrongs.clear();
    for (const int back : backColors)
        for (int fore = 0; fore < fores; ++fore)
            for (const int texture : shapes) {
                // With 2 backs and 3 shapes there are 24 cards. A wanted model with all parts
                // fixed fits one of them, one that asks just for white fits 6.
                const Game9Model card { back, fore, texture };
                (wanted.Fits(card) ? rights : wrongs).push_back(card);
            }
}

std::vector<Game9Controller::Card> Game9Controller::Column(bool hasAnswer) const
{
    HOTFIX(hasAnswer);
    const int rows = std::max(round.rowCount, 1);
    const int drawn = Random::Between(std::clamp(round.minCardCountAllowedPerColumn, 1, rows), rows);
    std::vector<Card> column;
    // The extra card may exceed the rows: 3 drawn of 3 and one more asks for 4, and Some gives
    // rows 0, 1 and 2. No row comes twice.
    for (const int row : Some(drawn + Random::Chance(round.oneMoreCardProbabilityPerColumn), rows)) {
        // An empty list is never drawn from: without wrong cards each one is right, without right
        // ones none is.
        const bool isAnswer = wrongs.empty() || (!rights.empty() && Random::Chance(round.correctProbability));
        column.push_back({ row, Linq::Random(isAnswer ? rights : wrongs), isAnswer });
    }
    if (hasAnswer && !rights.empty() && std::ranges::none_of(column, &Card::isAnswer)) {
        // The replaced card keeps its row, so the number of cards and their places stay the same.
        Card& one = column[Random::Below(int(column.size()))];
        one = { one.row, Linq::Random(rights), true };
    }
    return column;
}
