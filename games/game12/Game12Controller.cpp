#include "games/game12/Game12Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>
#include <utility>

static void CheckRound(const Game12Round& round, const TableCheck&)
{
    constexpr int animals = 43, places = 20;
    WantBetween("clickCount", round.clickCount, 1, places - 2);
    Want(round.targetNumber <= animals, "there are not so many animals");
}
static const Table rounds { "Game12_*PassConfig", ColumnsOf<Game12Round>(), CheckEach<Game12Round, CheckRound> };

// So many of them by chance, which leave the list
static std::vector<int> Draw(std::vector<int>& from, int count)
{
    std::ranges::shuffle(from, Random());
    const auto first = from.end() - std::clamp(count, 0, int(from.size()));
    const std::vector<int> drawn(first, from.end());
    from.erase(first, from.end());
    return drawn;
}

static std::vector<int> Numbers(int count)
{
    std::vector<int> all(size_t(count), 0);
    std::iota(all.begin(), all.end(), 0);
    return all;
}

void Game12Controller::FirstRefresh(const Game12Round& config, int animals, int allPlaces)
{
    HOTFIX(config, animals, allPlaces);
    round = config;
    places = allPlaces;
    usedSps.clear();
    noUseSps = Numbers(animals);
    guests.clear();
    SetSp(0, round.clickCount + 2);
}

void Game12Controller::Refresh()
{
    HOTFIX();
    const int nowNum = std::min(int(guests.size()) + 1, places);
    for (const Game12Guest& guest : guests) // Who was only seen is as good as new.
        (guest.isClick ? usedSps : noUseSps).push_back(guest.animal);
    if (std::ssize(noUseSps) < round.clickCount) // All begin anew, or the child would wait for ever.
        noUseSps.insert(noUseSps.end(), usedSps.begin(), usedSps.end()), usedSps.clear();
    const int wanted = std::max(round.rightClickCountAtLeast, round.clickCount); // With fewer a wave would never end.
    const int fresh = std::min({ int(noUseSps.size()), wanted, nowNum });
    const int old = std::min(int(usedSps.size()), nowNum - fresh);
    SetSp(old, nowNum - old);
}

void Game12Controller::SetSp(int old, int fresh)
{
    HOTFIX(old, fresh);
    clickNum = 0;
    guests.clear();
    for (const int animal : Draw(usedSps, std::min(old, places)))
        guests.push_back({ .animal = animal, .isClick = true });
    for (const int animal : Draw(noUseSps, std::min(fresh, places - int(guests.size()))))
        guests.push_back({ .animal = animal });
    std::vector<int> free = Numbers(places);
    const std::vector<int> drawn = Draw(free, int(guests.size()));
    for (size_t i = 0; i < guests.size(); ++i)
        guests[i].place = drawn[i];
}

bool Game12Controller::OnClick(int place)
{
    HOTFIX(place);
    const auto guest = std::ranges::find(guests, place, &Game12Guest::place);
    if (guest == guests.end())
        throw std::out_of_range("nobody sits there");
    clickNum += !guest->isClick;
    return !std::exchange(guest->isClick, true);
}
