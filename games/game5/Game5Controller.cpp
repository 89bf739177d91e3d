#include "games/game5/Game5Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/text/Characters.h"
#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <set>

using Cell = Game5Controller::Cell;

namespace {
struct Game5Grid { // a cell as the table has it
    FIELDS(GroupID, Dim, Active, Color)
    int GroupID = 0;
    std::vector<int> Dim;
    std::string Active; // 0: a hole; 1: of a piece; anything else: only of the outline
    std::vector<float> Color;
};
}

static const Table figures { "Game5MapDateConfig",
    { { "PassID", Table::Number }, { "AnswerName" }, { "Dim" }, { "GridList" } }, [](const TableCheck& check) {
        for (size_t i = 0; i < check.rows.Count(); ++i) {
            try {
                const Game5Controller board(check.rows[i]);
                Want(!board.pieces.empty(), "a figure without pieces");
                std::set<std::pair<int, int>> cells;
                for (const auto& [cell, color] : board.figure) {
                    const std::string place = fmt::format("its cell {},{}", cell.row, cell.column);
                    WantBetween(place + ": the row", cell.row, 0, board.rows - 1);
                    WantBetween(place + ": the column", cell.column, 0, board.columns - 1);
                    Want(cells.emplace(cell.row, cell.column).second, place + " stands there twice");
                }
            } catch (const std::exception& mistake) {
                check.complain(i, mistake.what());
            }
        }
    } };

static std::string OnlyCharacters(std::string_view text)
{
    std::string kept;
    while (!text.empty()) {
        const Character first = FirstCharacter(text);
        if (first.code >= 0x4E01 && first.code <= 0x9FA4)
            kept += text.substr(0, first.length);
        text.remove_prefix(first.length);
    }
    return kept;
}

static Cell CellOf(const std::vector<int>& dim) { return { dim.at(0), dim.at(1) }; }

Game5Controller::Game5Controller(const Json& row)
    : AnswerName(OnlyCharacters(row["AnswerName"].Text()))
{
    std::vector<int> dim;
    ReadCell(Value<std::vector<int>>::type, &dim, row["Dim"].Text());
    rows = dim.at(0);
    columns = dim.at(1);

    std::map<int, Piece> groups;
    for (const Game5Grid& grid : RowsOf<Game5Grid>(row["GridList"])) {
        if (grid.Active == "0")
            continue;
        const Part part { CellOf(grid.Dim),
            { grid.Color.at(0), grid.Color.at(1), grid.Color.at(2), grid.Color.at(3) } };
        figure.push_back(part);
        if (grid.Active == "1")
            groups[grid.GroupID].parts.push_back(part);
    }
    for (auto& [id, piece] : groups) {
        Cell least { rows, columns }, most;
        for (const Part& part : piece.parts) {
            least = { std::min(least.row, part.at.row), std::min(least.column, part.at.column) };
            most = { std::max(most.row, part.at.row), std::max(most.column, part.at.column) };
        }
        for (Part& part : piece.parts)
            part.at = { part.at.row - least.row, part.at.column - least.column };
        piece.home = least;
        piece.group = id;
        piece.rows = most.row - least.row + 1;
        piece.columns = most.column - least.column + 1;
        pieces.push_back(std::move(piece));
    }
}

bool Game5Controller::Covers(const Piece& piece, Cell corner, Cell cell)
{
    return std::ranges::any_of(piece.parts, [&](const Part& part) {
        return Cell { corner.row + part.at.row, corner.column + part.at.column } == cell;
    });
}

bool Game5Controller::IsFree(Cell cell) const
{
    return std::ranges::find(figure, cell, &Part::at) != figure.end()
        && std::ranges::none_of(
            pieces, [cell](const Piece& piece) { return piece.at && Covers(piece, *piece.at, cell); });
}

std::vector<int> Game5Controller::InWay(int piece) const
{
    HOTFIX(piece);
    const Piece& wanted = pieces.at(piece);
    std::vector<int> found;
    for (int i = 0; i < int(pieces.size()); ++i) {
        const Piece& other = pieces[i];
        if (i != piece && other.at && std::ranges::any_of(figure, [&](const Part& part) {
                return Covers(wanted, wanted.home, part.at) && Covers(other, *other.at, part.at);
            }))
            found.push_back(i);
    }
    return found;
}

bool Game5Controller::Fits(int piece, Cell corner) const
{
    HOTFIX(piece, corner);
    return std::ranges::all_of(pieces.at(piece).parts, [&](const Part& part) {
        return IsFree({ corner.row + part.at.row, corner.column + part.at.column });
    });
}

void Game5Controller::Drop(int piece, Cell corner)
{
    HOTFIX(piece, corner);
    pieces.at(piece).at = corner;
}

void Game5Controller::Lift(int piece)
{
    HOTFIX(piece);
    pieces.at(piece).at.reset();
}

std::optional<Cell> Game5Controller::Near(int piece, Vec2 corner) const
{
    HOTFIX(piece, corner);
    std::optional<Cell> found;
    float nearest = 1;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const float away = (Vec2 { float(column), float(row) } - corner).Length();
            if (away < nearest && Fits(piece, { row, column })) {
                nearest = away;
                found = Cell { row, column };
            }
        }
    return found;
}

int Game5Controller::CountPlaced() const
{
    HOTFIX();
    return int(std::ranges::count_if(pieces, [](const Piece& piece) { return piece.at.has_value(); }));
}

bool Game5Controller::ChangeDone() const
{
    HOTFIX();
    return CountPlaced() == std::ssize(pieces);
}
