#include "games/game35/Game35Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>

using Cell = Game35Controller::Cell;

// ---- The board ----

void Game35Controller::NewBoard(int rowCount, int columnCount, int count)
{
    HOTFIX(rowCount, columnCount, count);
    constexpr int attempts = 200;
    rows = rowCount;
    columns = columnCount;
    line.clear();
    std::vector<Word> plain;
    for (int i = 0; i < attempts; ++i) {
        if (TryGenerate(count))
            continue;
        if (HasOtherLine())
            return;
        plain = words;
    }
    if (plain.empty())
        LayStraight(count);
    else
        words = std::move(plain);
}

void Game35Controller::Lay(int rowCount, int columnCount, std::vector<Word> given)
{
    HOTFIX(rowCount, columnCount, given);
    rows = rowCount;
    columns = columnCount;
    words = std::move(given);
    line.clear();
}

Game35Controller::Direction Game35Controller::RandomDirection() const
{
    HOTFIX();
    return Direction(Random::Between(int(Direction::Up), int(Direction::Right)));
}

// Each word comes in at the top, in any of four directions, and falls.
bool Game35Controller::TryGenerate(int count)
{
    HOTFIX(count);
    words.clear();
    for (int i = 0; i < count; ++i) {
        constexpr Cell ways[] = { {}, { -1, 0 }, { 0, -1 }, { 1, 0 }, { 0, 1 } };
        const Cell way = ways[size_t(RandomDirection())];
        Cell cell { way.row < 0 ? length - 1 : 0,
            Random::Between(way.column < 0 ? length - 1 : 0, columns - (way.column > 0 ? length : 1)) };
        Word word;
        for (Cell& place : word.cells) {
            if (WordAt(cell) >= 0)
                return true;
            place = cell;
            cell = { cell.row + way.row, cell.column + way.column };
        }
        words.push_back(word);
        Settle();
    }
    return false;
}

// Four in a row that are no word: without any, nobody would have to read.
bool Game35Controller::HasOtherLine() const
{
    for (int cell = 0; cell < rows * columns; ++cell)
        for (const Cell way : { Cell { 0, 1 }, Cell { 1, 0 } }) {
            std::array<int, length> found {};
            for (int i = 0; i < length; ++i)
                found[i] = WordAt({ cell / columns + way.row * i, cell % columns + way.column * i });
            if (!std::ranges::count(found, -1) && std::ranges::count(found, found[0]) < length)
                return true;
        }
    return false;
}

void Game35Controller::LayStraight(int count)
{
    words.assign(size_t(count), {});
    const int lying = columns / length * rows; // The others stand beside them.
    for (int i = 0; i < count; ++i)
        for (int k = 0; k < length; ++k)
            words[i].cells[k] = i < lying ? Cell { rows - 1 - i % rows, i / rows * length + k }
                                          : Cell { rows - length + k, columns / length * length + i - lying };
}

int Game35Controller::WordAt(Cell cell) const
{
    HOTFIX(cell);
    const auto found = std::ranges::find_if(
        words, [&](const Word& word) { return word.isThere && std::ranges::count(word.cells, cell) > 0; });
    return found == words.end() ? -1 : int(found - words.begin());
}

void Game35Controller::Remove(int word)
{
    HOTFIX(word);
    words.at(word).isThere = false;
    line.clear();
    Settle();
}

bool Game35Controller::Fall(Word& word)
{
    const int self = int(&word - words.data());
    const bool isFree = word.isThere && std::ranges::all_of(word.cells, [&](Cell cell) {
        const int below = WordAt({ cell.row + 1, cell.column });
        return cell.row + 1 < rows && (below < 0 || below == self);
    });
    if (isFree)
        for (Cell& cell : word.cells)
            ++cell.row;
    return isFree;
}

void Game35Controller::Settle()
{
    while (std::ranges::count_if(words, [this](Word& word) { return Fall(word); })) { }
}

// ---- The line ----

void Game35Controller::Press(Cell cell)
{
    HOTFIX(cell);
    line.clear();
    if (WordAt(cell) >= 0)
        line.push_back(cell);
}

void Game35Controller::Enter(Cell cell)
{
    HOTFIX(cell);
    if (line.empty() || cell == line.back() || WordAt(cell) < 0)
        return;
    const auto step = [](Cell from, Cell to) { return Cell { to.row - from.row, to.column - from.column }; };
    const Cell way = step(line.back(), cell);
    if (std::abs(way.row) + std::abs(way.column) != 1)
        return;
    if (const auto earlier = std::ranges::find(line, cell); earlier != line.end())
        line.erase(earlier + 1, line.end());
    else if (line.size() > 1 && way != step(line[0], line[1]))
        line.clear();
    else if (line.size() < length) // A finger that slips over the end does no harm.
        line.push_back(cell);
}

std::optional<int> Game35Controller::Release()
{
    HOTFIX();
    if (line.empty())
        return {};
    const int word = WordAt(line.front());
    return std::ranges::equal(words[word].cells, line) ? word : wrong;
}

bool Game35Controller::IsBackwards() const
{
    HOTFIX();
    if (line.empty())
        return false;
    const Word& word = words[WordAt(line.front())];
    return std::equal(line.begin(), line.end(), word.cells.rbegin(), word.cells.rend());
}

bool Game35Controller::IsMistake() const
{
    HOTFIX();
    return line.size() == length && !IsBackwards();
}
