#include "games/game12/Game12Teaching.h"
#include <algorithm>

COMPONENT(Game12Teaching, BaseTeaching)
COMPONENT(Game12Step, BaseTeachingStep)

void Game12Step::Started()
{
    HOTFIX();
    std::vector<Game12Guest> guests;
    for (int animal = from; animal < to; ++animal)
        guests.push_back({ .place = Tutorial()->places.at(animal),
            .animal = animal,
            .isClick = std::ranges::count(Tutorial()->tapped, animal) > 0 });
    Tutorial()->map->Show(guests);
    if (taps > 0)
        SayThen(voice, [this] { LetTap(); });
    else
        SayThen(voice);
}

void Game12Step::LetTap()
{
    HOTFIX();
    trigger->SetActive(false); // It lies above the beach.
    Tutorial()->map->onClick.Set<&Game12Step::OnClick>(this);
    if (!hand)
        return;
    const Ref<Game12Item> first = Tutorial()->map->items.at(Tutorial()->places.at(from));
    hand->SetWorldAt(first->object->ToWorld({ 0, -55, 0 })); // Its animal stays in sight.
    hand->SetActive(true);
}

Ref<Object> Game12Step::NextPiece()
{
    HOTFIX();
    for (int animal = from; taps > 0 && !trigger->IsActive() && animal < to; ++animal)
        if (const Ref<Game12Item> item = Tutorial()->map->items.at(Tutorial()->places.at(animal)); !item->isClick)
            return hand && hand->IsActive() ? nullptr : item->pebble;
    return nullptr;
}

void Game12Step::OnClick(int place)
{
    HOTFIX(place);
    if (taps == 0)
        return;
    const Ref<Game12Item> item = Tutorial()->map->items.at(place);
    const Answer answer = item->isClick ? Answer::Wrong : Answer::Right;
    const float seconds = ShowAnswer(answer, item->pebble);
    item->Mark(answer);
    if (answer == Answer::Wrong)
        return;
    if (hand)
        hand->SetActive(false);
    Tutorial()->tapped.push_back(int(std::ranges::find(Tutorial()->places, place) - Tutorial()->places.begin()));
    if (--taps == 0)
        Execute(seconds, [this] { RollOn(); });
}

void Game12Step::RollOn()
{
    HOTFIX();
    Tutorial()->map->PlayWaveCa([this] {
        if (Index + 1 < std::ssize(teaching->gameSteps))
            Next();
        else
            teaching->OpenSettle();
    });
}
