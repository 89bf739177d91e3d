/*
 * Keeps a picture while it is painted by comparing its present colours with its first ones: a cell
 * waits as long as both are equal. Show sets both, then Begin, Paint for each further cell and End
 * make a stroke, and End turns it into a step. A stroke is open exactly while color holds a text.
 * Undo and Drop both find the older colours through TakeBack.
 */
#include "games/game33/Game33Painting.h"
#include "stage/HotFix.h"
#include <algorithm>

std::string Game33ColorName(std::string text)
{
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
    return text;
}

// ---- The picture ----

bool Game33ItemModel::IsShown(int cell) const
{
    const size_t at = size_t(cell);
    return cell >= 0 && at < isShow.size() && at < itemType.size() && isShow[at] && itemType[at] != "FFFFFF";
}

bool Game33ItemModel::HasCellsOf(const Game33ItemModel& other) const
{
    // Colours are compared by their number alone, so a painted picture still matches its
    // beginning.
    return row == other.row && rank == other.rank && isShow == other.isShow && itemType.size() == other.itemType.size();
}

Game33ItemModel Game33ItemModel::Of(const Json& row)
{
    Game33ItemModel picture { row.TryGetInt("mapDateId", 0), row.TryGetInt("row", 0), row.TryGetInt("rank", 0), {},
        {} };
    const Json *shown = row.Find("isShow"), *colors = row.Find("itemType");
    for (const Json& cell : shown ? shown->Rows() : Json::Array())
        picture.isShow.push_back(cell.Text() != "0");
    for (const Json& cell : colors ? colors->Rows() : Json::Array())
        picture.itemType.push_back(Game33ColorName(cell.Text()));
    return picture;
}

Json Game33ItemModel::AsJson() const
{
    Json json { Json::Object() };
    json.Set("mapDateId", mapDateId);
    json.Set("row", row);
    json.Set("rank", rank);
    json.Set("isShow", Json::Array(isShow.begin(), isShow.end()));
    json.Set("itemType", Json::Array(itemType.begin(), itemType.end()));
    return json;
}

// ---- Painting it ----

void Game33Painting::Show(Game33ItemModel asLeft, Game33ItemModel first)
{
    HOTFIX(asLeft, first);
    now = std::move(asLeft);
    atFirst = std::move(first);
    // The lowest layer is the picture as it was left, so undoing every step leads back to that and
    // not to the unpainted one.
    below = now.itemType;
    steps.clear();
    Drop();
}

bool Game33Painting::IsSameArea(int one, int other) const
{
    HOTFIX(one, other);
    return IsShown(one) && IsShown(other) && atFirst.itemType[one] == atFirst.itemType[other];
}

bool Game33Painting::IsAreaDone(int area) const
{
    HOTFIX(area);
    // An area is all cells of one first colour, touching or not. For a cell that is not shown
    // nothing matches, and the answer is true.
    for (int cell = 0; cell < now.Count(); ++cell)
        if (IsSameArea(cell, area) && IsWaiting(cell))
            return false;
    return true;
}

bool Game33Painting::IsDone() const
{
    HOTFIX();
    for (int cell = 0; cell < now.Count(); ++cell)
        if (IsShown(cell) && IsWaiting(cell))
            return false;
    return true;
}

void Game33Painting::Begin(int cell, std::string paint)
{
    HOTFIX(cell, paint);
    color = std::move(paint);
    now.itemType.at(cell) = color;
    stroke = { cell };
}

bool Game33Painting::Paint(int cell)
{
    HOTFIX(cell);
    // IsOpen comes first because stroke.front() needs a stroke with a cell in it.
    if (!IsOpen() || !IsSameArea(cell, stroke.front()) || std::ranges::count(stroke, cell))
        return false;
    stroke.push_back(cell);
    now.itemType[cell] = color;
    return true;
}

void Game33Painting::End(bool isTap)
{
    HOTFIX(isTap);
    if (!IsOpen())
        return;
    // After a tap the first Undo finds the twin step and changes nothing to be seen; the second
    // takes the colour away.
    steps.insert(steps.end(), isTap ? 2 : 1, { stroke, color });
    color.clear();
}

void Game33Painting::Drop()
{
    HOTFIX();
    if (IsOpen())
        TakeBack({ stroke, color });
    color.clear();
}

void Game33Painting::TakeBack(const Step& step)
{
    for (const int cell : step.cells) {
        // The newest remaining step with this cell decides its colour. The step that is taken back
        // must therefore have left the list already, as in Undo, or never have entered it, as in
        // Drop.
        const auto last = std::find_if(
            steps.rbegin(), steps.rend(), [cell](const Step& one) { return std::ranges::count(one.cells, cell) > 0; });
        now.itemType[cell] = last == steps.rend() ? below[cell] : last->color;
    }
}

void Game33Painting::Undo()
{
    HOTFIX();
    if (steps.empty())
        return;
    const Step last = std::move(steps.back());
    steps.pop_back();
    TakeBack(last);
}

void Game33Painting::Clear()
{
    HOTFIX();
    // Show takes copies, so it can be given its own atFirst. The steps go as well: Clear cannot be
    // undone.
    Show(atFirst, atFirst);
}
