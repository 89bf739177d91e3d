/*
 * Lays out one or two roads with their cars, moves the ground towards them and brings barriers and
 * coins in rows. Lay must come first: it sizes cars and models, places the start line and calls
 * Clear, which sets where rows begin. Then Move takes down whatever stands on the ground by the
 * same way, and lastRow with it, so that HasRoom can tell when Bring may add a row. Items that
 * leave the screen are hidden, and Place takes them again before it copies a model. Taps and
 * touches between car and item go out through onPress and onReach, with the index of the road.
 */
#include "games/game14/Game14Road.h"
#include "stage/Area.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Touch.h"

COMPONENT(Game14Item, Component)
COMPONENT(Game14Road, Component)

// How wide things are, as parts of a lane: on a single road, and on two
static constexpr struct {
    // On one road a lane is 432 points wide, which makes a car 187, a barrier 250 and a coin 148.
    // With two roads a lane has 190, and they get 133, 140 and 100.
    float lane, car, barrier, coin;
} widths[] = { { 432, 0.4328704f, 0.5787037f, 0.3425926f }, { 190, 0.7f, 0.7368421f, 0.5263158f } };

// Scales from the unscaled size, so a second call gives the same width and does not shrink
// further: an object 374 wide that shall have 187 gets 0.5. The size must not be zero.
static void SetWidth(const Ref<Object>& object, float width) { object->SetScale(width / object->Size().x); }

void Game14Road::Created()
{
    // One second before zero, so that a first tap right at the start is not taken for a tremble.
    pressedAt.assign(cars.size(), -1);
    for (int i = 0; i < int(cars.size()); ++i) {
        Touch::On(pads[i])->onPress.Add(this, [this, i](const TouchEvent&) { OnPress(i); });
        cars[i]->Find<Area>()->onBegin.Add(this, [this, i](Ref<Area> other) {
            if (const Ref<Game14Item> item = other->Find<Game14Item>())
                onReach(item, i);
        });
    }
}

void Game14Road::Lay(int count)
{
    HOTFIX(count);
    constexpr float belowCars = 200;
    // Only the choice of widths is clamped. The loop below takes count as it is and hides the
    // cars, roads and pads beyond it.
    const auto& width = widths[std::clamp(count, 1, int(std::size(widths))) - 1];
    const float bottom = -object->Area().Height() / 2, gap = middle->Size().x;
    for (int i = 0; i < int(cars.size()); ++i) {
        const Game14Car& car = *cars[i];
        for (const Ref<Object>& part : { Ref(car.object), car.road, pads[i] })
            part->SetActive(i < count);
        if (i >= count)
            continue;
        // With two roads the first pad takes the left half of the screen, from 0 to 0.5, and the
        // second the rest.
        pads[i]->SetAnchors({ float(i) / float(count), 0 }, { float(i + 1) / float(count), 1 });
        car.road->SetSize({ 2 * width.lane, 0 });
        // Spreads the roads evenly round the middle: one lies at 0, two lie half of (380 + gap) to
        // the left and to the right.
        car.road->SetAt({ (float(i) - float(count - 1) / 2) * (2 * width.lane + gap), 0 });
        // The scale must be set before the place, since the height above the bottom is reckoned
        // from the scaled car.
        SetWidth(car.object, width.lane * width.car);
        car.object->SetAt({ 0, bottom + belowCars + car.object->Size().y * car.object->Scale().y / 2 });
        cars[i]->Take(Random::Below(2));
        car.air->SetActive(true);
    }
    // These are the models. Place copies them with their scale, so they must have it before the
    // first row comes.
    SetWidth(barrier->object, width.lane * width.barrier);
    SetWidth(coin->object, width.lane * width.coin);
    middle->SetActive(count > 1);

    const Object& first = *cars[0]->object;
    // As wide as the roads with the gaps between them: for two, 2 * (380 + gap) - gap, which is
    // 760 and one gap.
    startPoint->SetSize({ float(count) * (2 * width.lane + gap) - gap, startPoint->Size().y });
    startPoint->SetAt({ 0, first.At().y + first.Size().y * first.Scale().y / 2 });
    startPoint->SetActive(true);
    Clear();
}

void Game14Road::DriveIn(float seconds)
{
    HOTFIX(seconds);
    for (const Ref<Game14Car>& car : cars)
        if (car->object->IsActive())
            car->DriveIn(seconds, -(object->Area().Height() + car->object->Size().y) / 2);
}

void Game14Road::StopEngines()
{
    HOTFIX();
    for (const Ref<Game14Car>& car : cars)
        car->air->SetActive(false);
}

// ---- What stands on the ground ----

static void MoveDown(const Ref<Object>& thing, float way) { thing->SetAt(thing->At() - Vec2 { 0, way }); }

void Game14Road::Move(float way)
{
    HOTFIX(way);
    const float height = object->Area().Height(), largestTree = 200, dashesApart = 160;
    // A tree that has sunk out of sight goes up by the height and its own size together. With a
    // height of 1000 it turns back below -600, so one at -610 comes again at 590, just above the
    // upper edge.
    for (const Ref<Object>& tree : trees) {
        MoveDown(tree, way);
        if (tree->LocalAt().y < -(height + largestTree) / 2)
            MoveDown(tree, -(height + largestTree));
    }
    // The pattern repeats after 160 points, so a jump by that much is not seen: a line at -158
    // that moves by 5 lands at -3 instead of -163.
    for (const Ref<Object>& line : dashes)
        line->SetAt({ line->At().x, std::fmod(line->At().y - way, dashesApart) });
    MoveDown(startPoint, way);
    for (const Ref<Game14Item>& item : items) {
        MoveDown(item->object, way);
        if (item->object->At().y < -height)
            item->object->SetActive(false);
    }
    // The last row is on the ground too. Without this HasRoom would soon find no more room, and
    // rows would come at wrong distances.
    lastRow -= way;
}

// The first row lies just above the screen, the others behind it.
void Game14Road::Clear()
{
    HOTFIX();
    constexpr float largestHalf = 160;
    for (const Ref<Game14Item>& item : items)
        item->object->SetActive(false);
    // One distance too low on purpose, because Bring adds it before it places anything. The first
    // row thus lands 160 above the upper edge.
    lastRow = object->Area().Height() / 2 + largestHalf - RowsApart();
}

// Taken from the unscaled car, so rows lie equally far apart on one road and on two.
float Game14Road::RowsApart() const { return 2 * cars[0]->object->Size().y; }
// Looks at where the next row would lie. Bring does not ask this itself. With a height of 1600 and
// rows 600 apart, the first lies at 960 and the second at 1560; a third at 2160 has to wait until
// the road has moved on.
bool Game14Road::HasRoom() const { return lastRow + RowsApart() <= object->Area().Height(); }

void Game14Road::Bring(const Game14Controller::Row& row)
{
    HOTFIX(row);
    // Also an empty row takes its distance, which leaves a pause on the road.
    lastRow += RowsApart();
    for (int lane = 0; lane < int(row.size()); ++lane)
        if (row[lane] != Game14Thing::None)
            Place(row[lane], lane, lastRow);
}

Ref<Game14Item> Game14Road::Place(Game14Thing thing, int lane, float y)
{
    HOTFIX(thing, lane, y);
    // The thing is compared and not set below, so the models must carry the right one; otherwise
    // their copies would not be found again.
    auto free = std::ranges::find_if(
        items, [thing](const auto& item) { return item->thing == thing && !item->object->IsActive(); });
    if (free == items.end()) {
        // Whatever is no barrier becomes a coin here, so None has to be sorted out before, as
        // Bring does.
        const Ref<Game14Item>& model = thing == Game14Thing::Barrier ? barrier : coin;
        free = items.insert(free, model->object->Copy(itemContainer)->Find<Game14Item>());
    }
    const Ref<Game14Item> item = *free;
    item->lane = lane;
    // Lanes are counted across the roads: lane 3 belongs to the second car and is its lane 1. A
    // lane beyond the cars throws.
    item->object->SetAt({ cars.at(size_t(lane / 2))->LaneAt(lane % 2), y });
    item->object->SetActive(true);
    return item;
}

// Takes the first fitting coin in the list, which need not be the nearest, as items are used again
// in any order. It must be below a quarter of the height and more than 300 above its car, so that
// there is still way left to change the lane. With a height of 1600 and a car at -500, that is
// between -200 and 400.
Ref<Object> Game14Road::CoinBeside() const
{
    HOTFIX();
    const float top = object->Area().Height() / 4, inTime = 300;
    for (const Ref<Game14Item>& item : items) {
        const Game14Car& car = *cars[item->lane / 2];
        const float y = item->object->At().y;
        if (item->object->IsActive() && item->thing == Game14Thing::Coin && item->lane % 2 != car.lane && y < top
            && y > car.object->At().y + inTime)
            return item->object;
    }
    return nullptr;
}

// ---- Fingers ----

void Game14Road::OnPress(int road)
{
    constexpr double trembles = 0.2; // A finger that does so has tapped once.
    // A tap that is passed over does not renew the time. Of taps at 1.0, 1.15 and 1.25 seconds the
    // first and the third count. Each road has its own time, so two fingers on two roads do not
    // hinder each other.
    if (Clock::now - pressedAt[road] < trembles)
        return;
    pressedAt[road] = Clock::now;
    onPress(road);
}
