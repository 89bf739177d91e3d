#include "games/game12/Game12Item.h"
#include "stage/Area.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Tween.h"

COMPONENT(Game12Item, Component)

void Game12Item::Created()
{
    Find<Area>()->onBegin.Add(this, [this](Ref<Area>) { WashAway(); });
}

void Game12Item::Show(Sprite animal, bool wasTapped)
{
    HOTFIX(animal, wasTapped);
    isClick = wasTapped;
    isMarked = false;
    readyAt = 0;
    icon->SetSprite(std::move(animal));
    stone->SetSprite(stones.at(0));
    mark->object->SetActive(false);
    Tween::StopAll(*pebble);
    pebble->SetActive(true);
    pebble->SetAt({});
    FadeTo(pebble, 1, 0);
    ScaleTo(pebble, 1, popping).From(0.f).After(Random::Between(0.f, latest)).With(Ease::Pop);
}

void Game12Item::Hide()
{
    HOTFIX();
    pebble->SetActive(false);
}

void Game12Item::Mark(Answer answer)
{
    HOTFIX(answer);
    constexpr float again = 1; // Small fingers tap twice.
    readyAt = Clock::now + double(again);
    isClick = isMarked = true;
    stone->SetSprite(stones.at(size_t(answer) + 1));
    mark->SetSprite(marks.at(size_t(answer)));
    mark->object->SetActive(true);
}

bool Game12Item::IsReady() const { return pebble->IsActive() && pebble->Scale().x > 0 && Clock::now >= readyAt; }

void Game12Item::WashAway()
{
    if (!pebble->IsActive())
        return;
    constexpr float seconds = 0.25f, way = 110;
    MoveTo(pebble, { way, 0 }, seconds);
    FadeTo(pebble, 0, seconds).Then(this, [this] { Hide(); });
}
