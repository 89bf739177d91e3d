/*
 * Lays the cells of a picture out as a grid, finds those under a finger or along its way, and
 * draws them all into one mesh. Show takes over a picture and has to come before Jump, since it
 * makes room for one start time per cell. Places are in the object's own space, with cell 0 at the
 * upper left and y growing upwards. The mesh is only asked for again by Show or while a jump is
 * pending or running.
 */
#include "games/game33/Game33MapManager.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Object.h"

COMPONENT(Game33MapManager, Graphic)

constexpr float jumpSeconds = 0.3f;

// Takes six hex digits: "FF9A12" gives 255, 154 and 18, each divided by 255. Text that doesn't
// begin with a hex number makes stoul throw.
Color Game33ColorOf(std::string_view text)
{
    const unsigned long color = std::stoul(std::string(text), nullptr, 16);
    return { float(color >> 16 & 255) / 255, float(color >> 8 & 255) / 255, float(color & 255) / 255 };
}

void Game33MapManager::Show(Game33ItemModel asLeft, Game33ItemModel atFirst)
{
    HOTFIX(asLeft, atFirst);
    painting.Show(std::move(asLeft), std::move(atFirst));
    // A start at -1 is long over on a clock that counts up from 0, so ScaleOf gives 1 for these
    // cells.
    jumps.assign(size_t(Count()), -1);
    const int columns = painting.Picture().rank;
    int left = columns, right = -1;
    for (int i = 0; i < Count(); ++i)
        if (IsShown(i))
            left = std::min(left, i % columns), right = std::max(right, i % columns);
    // With 10 columns and shown cells in columns 0 to 6 this is (9 - 0 - 6) / 2 = 1.5 cells to the
    // right. If nothing is shown, right is still -1 and the shift stays 0.
    shift = right < 0 ? 0 : float(columns - 1 - left - right) / 2;
    Redraw();
}

void Game33MapManager::Jump(int number, float delay)
{
    HOTFIX(number, delay);
    jumps.at(number) = Clock::now + double(delay);
    // The later end counts, so a short jump can't cut off one that was put off for longer.
    jumpsUntil = std::max(jumpsUntil, Clock::now + double(delay + jumpSeconds));
}

void Game33MapManager::Update()
{
    HOTFIX();
    if (jumpsUntil <= 0)
        return;
    // Redraw still follows once after the end, which brings the last cells back to their plain
    // size.
    if (Clock::now > jumpsUntil)
        jumpsUntil = 0;
    Redraw();
}

// ---- Places ----

Vec2 Game33MapManager::Centre(int number) const
{
    // The rank is 0 as long as no picture is set, and it divides below.
    const int columns = std::max(painting.Picture().rank, 1);
    const Rect& area = object->Area();
    return { area.min.x + (float(number % columns) + shift + 0.5f) * Side(),
        area.max.y - (float(number / columns) + 0.5f) * Side() };
}

int Game33MapManager::Nearest(Vec2 own, float reach) const
{
    HOTFIX(own, reach);
    int nearest = -1;
    for (int i = 0; i < Count(); ++i) {
        const float away = (Centre(i) - own).Length();
        // The reach shrinks to the best distance so far. Of two cells equally far away, the one
        // with the lower number stays.
        if (away < reach && IsShown(i))
            nearest = i, reach = away;
    }
    return nearest;
}

std::vector<int> Game33MapManager::Along(Vec2 from, Vec2 to, float reach) const
{
    HOTFIX(from, to, reach);
    std::vector<int> met;
    const Vec2 way = to - from;
    const float squared = way.x * way.x + way.y * way.y;
    for (int i = 0; i < Count(); ++i) {
        const Vec2 out = Centre(i) - from;
        // The part of the way, from 0 to 1, that comes closest to the centre. From (0, 0) to (10,
        // 0), a centre at (4, 3) gives 40 / 100 = 0.4 and a distance of 3. A stroke without length
        // counts as a point. The cells come back in the order of their numbers, not of the stroke.
        const float part = squared > 0 ? std::clamp((out.x * way.x + out.y * way.y) / squared, 0.f, 1.f) : 0;
        if (IsShown(i) && (out - way * part).Length() < reach)
            met.push_back(i);
    }
    return met;
}

// ---- Looks ----

float Game33MapManager::ScaleOf(int number) const
{
    // Negative while a delayed jump waits. Halfway, after 0.15 seconds, the cell is largest, at
    // 1.3.
    const float part = float(Clock::now - jumps[number]) / jumpSeconds;
    return part <= 0 || part >= 1 ? 1 : 1 + 0.3f * std::sin(part * 3.14159f);
}

void Game33MapManager::Draw(Mesh& mesh)
{
    mesh.Use(cell.Page());
    const auto draw = [&](int number, float scale) {
        const Vec2 half = Vec2 { Side(), Side() } * (scale / 2), centre = Centre(number);
        const Piece piece = cell.Over({ centre - half, centre + half });
        mesh.Quad(piece.at, piece.uv, Pack(Game33ColorOf(ColorOf(number)) * color));
    };
    for (const bool isJumping : { false, true }) // These lie above the others.
        for (int i = 0; i < Count(); ++i)
            if (const float scale = ScaleOf(i); IsShown(i) && isJumping == (scale != 1))
                draw(i, scale);
    DrawEdges(mesh);
}

// Areas have lines between them: eyes are still seen when all was painted in one colour.
void Game33MapManager::DrawEdges(Mesh& mesh) const
{
    constexpr Color ink { 0.29f, 0.2f, 0.345f, 0.55f };
    const int columns = painting.Picture().rank;
    // Reach is half a line's size: with a side of 44, thick is 2 and the line is 4 wide.
    const float half = Side() / 2, thick = Side() / 22;
    mesh.Use(nullptr);
    const auto line = [&](int one, int other, Vec2 reach, Vec2 towards) {
        if (!IsShown(one) || !IsShown(other) || painting.IsSameArea(one, other))
            return;
        const Vec2 middle = Centre(one) + towards * half;
        mesh.Quad({ middle - reach, middle + reach }, {}, Pack(ink));
    };
    for (int i = 0; i < Count(); ++i) {
        // In the last column, i + 1 is the first cell of the next row and no neighbour.
        if ((i + 1) % columns != 0)
            line(i, i + 1, { thick, half }, { 1, 0 });
        // For the last row this asks IsShown about numbers past the last cell.
        line(i, i + columns, { half, thick }, { 0, -1 });
    }
}
