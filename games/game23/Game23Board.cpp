/*
 * Shows a figure of stars and lines on a board of dots and lets one finger change it. What holds
 * is in rules: a touch changes them first, and Refresh then brings the picture after them, gliding
 * if only places differ and drawing all anew if the joins do. Rules must be set before Load. From
 * OnDown to OnUp, held, target and finger describe the drag, and onMoved tells of a change that
 * was made.
 */
#include "games/game23/Game23Board.h"
#include "framework/AudioManager.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include <algorithm>
#include <numbers>

COMPONENT(Game23Board, Component)

void Game23Board::Created()
{
    home = object->At();
    if (background) {
        backgroundHome = background->At();
        backgroundSize = background->Size();
    }
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add<&Game23Board::OnDown>(this);
    touch->onDrag.Add<&Game23Board::OnDrag>(this);
    touch->onRelease.Add<&Game23Board::OnUp>(this);
}

Ref<Object> Game23Board::Put(Ref<Object> what, Vec2 at)
{
    const Ref<Object> made = what->Copy(object);
    made->SetAt(at);
    made->SetActive(true);
    return made;
}

static void Clear(std::vector<Ref<Object>>& parts)
{
    // The vector is emptied before the first part goes, so it does not hold any that are
    // destroyed.
    for (const Ref<Object>& part : std::exchange(parts, {}))
        part->Destroy();
}

void Game23Board::Load(const Game23Figure& shown, Vec2 apart, float near)
{
    HOTFIX(shown, apart, near);
    Clear(cells);
    step = apart;
    reach = near;
    // A new figure begins with moving stars, whatever mode the last one ended in.
    CurOptionMod = OPTIONMOD::MOVEPOINT;
    for (int place = 0; cellTemplate && place < int(rules->cells.size()); ++place)
        cells.push_back(Put(cellTemplate, At(place)));
    Draw(shown);
}

Game23Controller& Game23Board::Rules() const
{
    if (!rules)
        throw std::logic_error("the board has no rules");
    return *rules;
}

void Game23Board::Draw(const Game23Figure& shown)
{
    Clear(lines);
    Clear(points);
    // Both are numbers that belong to the old picture, so a finger that is still down loses its
    // star here.
    held = target = none;
    figure = shown;
    for (size_t i = 0; i < figure.joins.size(); ++i)
        lines.push_back(Put(lineTemplate, {}));
    // A star without a place lies at the origin until OnDown puts it under the finger.
    for (const int place : figure.stars)
        points.push_back(Put(pointTemplate, place == none ? Vec2() : At(place)));
    // The lines were made without place or length; they get both at once.
    AfterUpdate();
}

// Empty lists bring back the usual height and size. A size of one value gives the background no
// size at all, and two values are width and height. Without a background the board itself is moved
// and size has no effect.
void Game23Board::Place(const std::vector<float>& y, const std::vector<float>& size)
{
    const Ref<Object> whole = background ? background : object;
    const Vec2 usual = background ? backgroundHome : home;
    whole->SetAt({ usual.x, y.empty() ? usual.y : y[0] });
    if (background)
        background->SetSize(size.empty() ? backgroundSize : size.size() < 2 ? Vec2() : Vec2 { size[0], size[1] });
}

void Game23Board::FadeIn()
{
    HOTFIX();
    constexpr float slowest = 0.5f;
    for (const std::vector<Ref<Object>>& parts : { cells, points, lines })
        for (const Ref<Object>& part : parts)
            FadeTo(part, 1, Random::Between(0.1f, slowest)).From(0.f);
}

// Lines are worked out from where the stars are now, so they follow a glide or a drag without a
// tween of their own.
void Game23Board::AfterUpdate()
{
    HOTFIX();
    for (size_t i = 0; i < lines.size(); ++i) {
        const Vec2 from = points[figure.joins[i].first]->At(), to = points[figure.joins[i].second]->At();
        lines[i]->SetAt((from + to) / 2);
        // The thickness is added so that a line reaches half of it past the middle of each star.
        // From (0, 0) to (30, 40) with thickness 10 it is 60 long, lies at (15, 20) and is turned
        // by about 53 degrees.
        lines[i]->SetSize({ (to - from).Length() + lines[i]->Size().y, lines[i]->Size().y });
        lines[i]->SetAngle(std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float>);
    }
}

void Game23Board::Refresh()
{
    HOTFIX();
    constexpr float glides = 0.2f;
    // Stars can glide only while each point still stands for the same star and the lines join the
    // same ones.
    if (figure.joins != rules->Now().joins || points.size() != rules->Stars().size())
        return Draw(rules->Now());
    for (size_t star = 0; star < points.size(); ++star)
        MoveTo(points[star], At(rules->Stars()[star]), glides);
}

void Game23Board::Celebrate()
{
    HOTFIX();
    constexpr float apart = 0.07f, large = 1.35f, half = 0.15f;
    float wait = 0;
    // Each star starts 0.07 seconds after the one before, while that one still grows, so a wave
    // runs through the figure.
    for (const Ref<Object>& point : points) {
        Sequence(ScaleTo(point, large, half), ScaleTo(point, 1, half)).After(wait);
        wait += apart;
    }
}

void Game23Board::FlyOnto(const Game23Board& other)
{
    HOTFIX(other);
    constexpr float seconds = 0.6f;
    for (const Ref<Object>& cell : cells)
        FadeTo(cell, 0, 0.2f);
    // With steps of 80 here and 40 there the scale becomes 0.5, and the dots of both boards meet.
    // Load must have set step before, as it is divided by.
    ScaleTo(object, other.step.x / step.x, seconds).With(Ease::InOut);
    MoveWorldTo(object, other.object->WorldAt(), seconds).With(Ease::InOut);
}

void Game23Board::ComeBack()
{
    HOTFIX();
    // A flight that is still under way would otherwise carry the board off again. The dots that
    // FlyOnto faded are not brought back here.
    Tween::StopAll(*object);
    object->SetScale(1);
    object->SetAt(home);
}

// ---- The finger ----

int Game23Board::Adsorbent(Vec2 at) const
{
    const std::vector<Game23Controller::Cell>& dots = rules->cells;
    // The place is found from the address, so this needs the element of dots itself, not a copy.
    // The pair compares distances first; only if they are equal does the row decide: with dim 5
    // the middle row is 2, and row 1 wins over row 0.
    const auto far = [&](const Game23Controller::Cell& dot) {
        const int fromMiddle = std::abs(dot.row - (rules->dim - 1) / 2); // So it is decided just between two dots.
        return std::pair((At(int(&dot - dots.data())) - at).Length(), fromMiddle);
    };
    const auto nearest = std::ranges::min_element(dots, {}, far);
    return nearest == dots.end() || far(*nearest).first > reach ? none : int(nearest - dots.begin());
}

// The nearest one, by where it belongs: it may still fly there, or another over it.
int Game23Board::StarAt(Vec2 at) const
{
    int nearest = none;
    // It starts as the limit and then shrinks to the best distance so far. At equal distance the
    // later star wins.
    float least = reach;
    for (int star = 0; star < int(points.size()); ++star)
        if (const float far = (At(rules->Stars()[star]) - at).Length(); far <= least) {
            nearest = star;
            least = far;
        }
    return nearest;
}

int Game23Board::LineAt(Vec2 at) const
{
    int nearest = none;
    float least = reach / 2;
    for (int line = 0; line < int(figure.joins.size()); ++line) {
        const auto& [one, two] = figure.joins[line];
        const Vec2 from = points[one]->At(), way = points[two]->At() - from, to = at - from;
        // How far along the line the nearest spot lies, from 0 to 1. For a line from (0, 0) to
        // (100, 0), a touch at (30, 4) gives 0.3 and a distance of 4; one at (120, 0) gives 1.2,
        // is held at 1 and is 20 away. The 1 in max keeps two stars on one spot from dividing by
        // zero.
        const float along = (way.x * to.x + way.y * to.y) / std::max(1.f, way.x * way.x + way.y * way.y);
        if (const float far = (way * std::clamp(along, 0.f, 1.f) - to).Length(); far <= least) {
            nearest = line;
            least = far;
        }
    }
    return nearest;
}

void Game23Board::OnDown(const TouchEvent& touch)
{
    HOTFIX(touch);
    // While a star is held, other fingers are ignored. Lines are removed on release, in OnUp.
    if (!isInput || held != none || CurOptionMod == OPTIONMOD::REMOVELINE)
        return;
    const Vec2 at = object->ToOwn(touch.at).Flat();
    int star = none;
    if (CurOptionMod == OPTIONMOD::MOVEPOINT) {
        star = StarAt(at);
    } else if (const int line = LineAt(at); line != none) {
        const auto [one, two] = figure.joins[line];
        // Step comes before the split, so that Undo in OnUp can take the new star back. Refresh
        // must follow before points[star] is used: it draws all anew, which makes that point and
        // also clears held.
        rules->Step();
        star = rules->Now().SplitLine(one, two);
        Refresh();
        points[star]->SetAt(at);
    }
    if (star == none)
        return;
    constexpr float large = 1.25f;
    if (CurOptionMod == OPTIONMOD::MOVEPOINT)
        AudioManager::Instance()->PlayBeside("GameClick");
    held = star;
    finger = touch.finger;
    Tween::FinishAll(*points[star]); // It may still fade in, or fly.
    points[star]->SetIndex(-1);
    ScaleTo(points[star], large, 0.1f);
}

void Game23Board::OnDrag(const TouchEvent& touch)
{
    HOTFIX(touch);
    if (held == none || touch.finger != finger)
        return;
    const Ref<Object> star = points[held];
    star->SetWorldAt(touch.at);
    // At() is read after the star has moved and is in the board's own measure, as Adsorbent needs
    // it.
    target = Adsorbent(star->At());
    // The star's old place counts as taken too, as the rules keep it there until Move.
    if (target != none && rules->StarOn(target) != none)
        target = none;
    constexpr float lit = 1.8f;
    // All dots are set each time, so the one lit before goes back to its size.
    for (int place = 0; place < int(cells.size()); ++place)
        cells[place]->SetScale(place == target ? lit : 1);
}

void Game23Board::OnUp(const TouchEvent& touch)
{
    HOTFIX(touch);
    if (isInput && CurOptionMod == OPTIONMOD::REMOVELINE)
        if (const int line = LineAt(object->ToOwn(touch.at).Flat()); line != none) {
            const auto [one, two] = figure.joins[line];
            rules->Step();
            rules->Now().RemoveLine(one, two);
            Refresh();
            return onMoved();
        }
    if (held == none || touch.finger != finger)
        return;
    // Both are cleared before anything else is called, so onMoved already finds no star held.
    const int star = std::exchange(held, none), place = std::exchange(target, none);
    // Asked before Move, which gives the star a place.
    const bool isNew = rules->Stars()[star] == none;
    ScaleTo(points[star], 1, 0.15f);
    if (!isNew)
        AudioManager::Instance()->PlayBeside("GameAddGrid");
    if (place != none && rules->Move(star, place)) {
        cells[place]->SetScale(1);
        points[star]->Child("DropEffect")->SetActive(!isNew);
        Refresh();
        onMoved();
    } else {
        // Undo brings back the old joins, so Refresh draws the figure without the new star. For an
        // old star the joins are the same, and it glides home.
        if (isNew)
            rules->Undo(); // A new one goes again, and the line is whole.
        Refresh();         // It flies back.
    }
}

void Game23Board::EndDrag()
{
    HOTFIX();
    // The finger must be the one that holds the star, or OnUp would pass over it. The star goes to
    // the target of the last drag, so no place is given.
    if (held != none)
        OnUp({ .finger = finger });
}
