#include "games/game32/Game32Controller.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include "stage/text/Characters.h"
#include "utils/Linq.h"
#include <algorithm>
#include <numeric>

bool Game32Controller::HasPicture(char letter) { return letter >= 'a' && letter <= 'z'; }

static bool HasPictures(const std::string& word)
{
    const auto other = std::ranges::find_if_not(word, Game32Controller::HasPicture);
    if (other != word.end())
        WriteLog(LogKind::Error, "找不到 Game32Node." + CharactersOf({ other, word.end() }).front() + " .");
    return other == word.end();
}

int Game32Controller::Draw(
    const Game32Round& round, const std::vector<std::string>& library, int rowCount, int columnCount)
{
    HOTFIX(round, library, rowCount, columnCount);
    rows = rowCount;
    columns = columnCount;
    room = rows * columns - round.empty;
    pool.clear();
    constexpr size_t shortest = 3;
    const std::array<int, 7> counts = round.Counts();
    for (size_t i = 0; i < counts.size(); ++i) {
        std::vector<std::string> fitting;
        for (const std::string& word : library)
            if (std::min(word.size(), shortest + counts.size() - 1) == shortest + i && int(word.size()) <= room
                && HasPictures(word))
                fitting.push_back(word);
        if (int(fitting.size()) < counts[i])
            WriteLog(LogKind::Error, "game 32 has too few words of length " + std::to_string(shortest + i));
        std::ranges::shuffle(fitting, Random());
        fitting.resize(std::min(fitting.size(), size_t(counts[i])));
        pool.insert(pool.end(), fitting.begin(), fitting.end());
    }
    std::ranges::shuffle(pool, Random());
    return int(pool.size());
}

// ---- A board ----

bool Game32Controller::NextBoard()
{
    HOTFIX();
    constexpr int patience = 200; // tries, before a word waits for the next board
    words.clear();
    asked = 0;
    line.clear();
    if (pool.empty())
        return false;
    for (int left = room; !pool.empty() && int(pool.front().size()) <= left; pool.erase(pool.begin())) {
        words.push_back(pool.front());
        left -= int(words.back().size());
    }
    for (int attempt = 1; Generate(words); ++attempt)
        if (attempt % patience == 0 && words.size() > 1) {
            pool.insert(pool.begin(), words.back());
            words.pop_back();
        }
    return true;
}

bool Game32Controller::Generate(std::vector<std::string> list)
{
    HOTFIX(list);
    if (list.empty())
        throw std::invalid_argument("there are no words");
    words = std::move(list);
    asked = 0;
    line.clear();
    found.clear();
    cells.assign(size_t(rows * columns), {});
    paths.clear();
    for (int number = 0; number < int(words.size()); ++number)
        if (!Lay(words[number], number))
            return true;
    for (Cell& cell : cells)
        if (!cell.letter)
            cell.letter = char('a' + Random::Below(26));
    return false;
}

bool Game32Controller::Lay(const std::string& word, int number)
{
    HasPictures(word); // Else it is told, and any letter stands in the gap.
    std::vector<int>& path = paths.emplace_back();
    std::vector<int> next(cells.size());
    std::iota(next.begin(), next.end(), 0);
    for (const char letter : word) {
        const int cell = Free(next);
        if (cell == none)
            return false;
        cells[cell] = { HasPicture(letter) ? letter : '\0', number };
        path.push_back(cell);
        next = Neighbors(cell);
    }
    return true;
}

int Game32Controller::Free(const std::vector<int>& among) const
{
    std::vector<int> free;
    std::ranges::copy_if(among, std::back_inserter(free), [this](int cell) { return !cells[cell].letter; });
    return free.empty() ? none : Linq::Random(free);
}

std::vector<int> Game32Controller::Neighbors(int cell) const
{
    std::vector<int> all;
    for (const int other : { cell - columns, cell - 1, cell + columns, cell + 1 })
        if (other >= 0 && other < rows * columns && AreNeighbors(cell, other))
            all.push_back(other);
    return all;
}

bool Game32Controller::AreNeighbors(int a, int b) const
{
    HOTFIX(a, b);
    return columns > 0 && std::abs(a / columns - b / columns) + std::abs(a % columns - b % columns) == 1;
}

void Game32Controller::Set(const std::vector<std::string>& letters, std::vector<std::string> list)
{
    HOTFIX(letters, list);
    rows = int(letters.size());
    columns = int(letters.at(0).size());
    words = std::move(list);
    asked = 0;
    cells.clear();
    for (const std::string& row : letters)
        for (const char letter : row)
            cells.push_back({ letter });
}

std::vector<int> Game32Controller::PathOf(int word) const
{
    HOTFIX(word);
    return paths.at(word);
}

// ---- The finger ----

void Game32Controller::Begin(int cell)
{
    HOTFIX(cell);
    line.clear();
    found.clear();
    if (!cells.at(cell).isFound)
        line.push_back(cell);
}

void Game32Controller::Enter(int cell)
{
    HOTFIX(cell);
    if (const auto before = std::ranges::find(line, cell); before != line.end())
        line.erase(before + 1, line.end()); // back along its own way
    else if (!line.empty() && !cells.at(cell).isFound && AreNeighbors(line.back(), cell))
        line.push_back(cell);
}

// The same letters count wherever they stand. Who took those of another word gets the rest on a new board.
Game32Controller::Traced Game32Controller::End()
{
    HOTFIX();
    std::string traced;
    for (const int cell : line)
        traced += cells[cell].letter;
    found = std::exchange(line, {});
    if (asked >= int(words.size()))
        return Traced::Wrong;
    if (traced != Word())
        return std::ranges::equal(traced, Word() | std::views::reverse) ? Traced::Backwards : Traced::Wrong;
    bool isOthers = false;
    for (const int cell : found) {
        Cell& one = cells[cell];
        one.isFound = true;
        isOthers |= one.word > asked;
    }
    ++asked;
    if (isOthers)
        pool.insert(pool.begin(), words.begin() + asked, words.end());
    return isOthers || asked == int(words.size()) ? Traced::BoardDone : Traced::Found;
}
