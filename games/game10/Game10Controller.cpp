#include "games/game10/Game10Controller.h"
#include "stage/HotFix.h"
#include "utils/Linq.h"
#include <numeric>

static std::vector<int> UpTo(int count)
{
    std::vector<int> all(size_t(count), 0);
    std::iota(all.begin(), all.end(), 0);
    return all;
}

void Game10Controller::GenerateItems(const Game10Round& round, int textures)
{
    HOTFIX(round, textures);
    const int mementoes = std::min({ round.mementoCount, round.rowCount * columns, textures });
    const int others = std::min(round.interferentCount, textures - mementoes);
    std::vector<int> places;
    const auto free = [&](int row) {
        return Linq::Where(UpTo(round.rowCount * columns),
            [&](int place) { return place / columns == row && std::ranges::find(places, place) == places.end(); });
    };
    const auto hasRoom = [&](int row) { return !free(row).empty(); };
    for (const int row : round.rowNeededIndexes)
        if (std::ssize(places) < mementoes && hasRoom(row))
            places.push_back(Linq::Random(free(row)));
    while (std::ssize(places) < mementoes)
        places.push_back(Linq::Random(free(Linq::Random(UpTo(round.rowCount), hasRoom))));
    items.clear();
    for (const int texture : Linq::TakeRandom(UpTo(textures), mementoes + others))
        items.push_back(
            { .texture = texture, .rightPlace = items.size() < places.size() ? places[items.size()] : none });
    PutBack();
}

void Game10Controller::PutBack()
{
    HOTFIX();
    waiting.clear();
    for (Item& item : items)
        item.place = item.rightPlace;
}

void Game10Controller::Shuffle()
{
    HOTFIX();
    waiting = Linq::Shuffle(UpTo(int(items.size())));
    for (Item& item : items)
        item.place = none;
}

// ---- Moves ----

void Game10Controller::TakeOut(int item)
{
    HOTFIX(item);
    items.at(item).place = none;
    std::erase(waiting, item);
}

bool Game10Controller::Put(int item, int place)
{
    HOTFIX(item, place);
    if (!IsFree(place))
        return false;
    TakeOut(item);
    items[item].place = place;
    return true;
}

void Game10Controller::ThrowItemBack(int item)
{
    HOTFIX(item);
    TakeOut(item);
    waiting.push_back(item);
}

// ---- How it stands ----

bool Game10Controller::IsFree(int place) const
{
    HOTFIX(place);
    return std::ranges::find(items, place, &Item::place) == items.end();
}

int Game10Controller::Standing() const
{
    return int(std::ranges::count_if(items, [](const Item& item) { return item.place != none; }));
}

bool Game10Controller::CanSubmit() const
{
    HOTFIX();
    return Standing() >= std::ranges::count_if(items, &Item::IsMemento);
}

bool Game10Controller::IsSolved() const
{
    HOTFIX();
    return CanSubmit()
        && std::ranges::all_of(items, [](const Item& item) { return item.place == none || item.IsRight(); });
}
