#include "games/game4/Game4Sea.h"
#include "framework/AudioManager.h"
#include "games/framework/SingleGameBase.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include "widgets/CommonAnimationNew.h"

COMPONENT(Game4Sea, Component)

void Game4Sea::Created()
{
    Touch::On(fishContainer)->onPress.Add<&Game4Sea::OnPress>(this); // A swimming fish may be gone before a click ends.
    openingCA->lastEndAction.Add(this, [this] { isOpen = isFeedable = true; });
}

// ---- The shoal ----

void Game4Sea::Fill(const Game4Round& round)
{
    HOTFIX(round);
    Controller.Begin(round);
    feedCoolDown = std::max(round.feedCoolDown, 0.1f);
    fishFoods.front()->object->Parent()->Find<Row>()->spacing = round.fishFoodSpacing;
    ShowFoods();

    const Game4FishModel& hungry = Linq::Random(normalFishModels);
    const Game4FishModel& guest = Linq::Random(interferenceFishModels);
    const Vec2 room = fishContainer->Area().Size() - fishTemplate->Size() * round.fishScale;
    water = { -room / 2, room / 2 };
    while (fishes.size() < Controller.fishes.size())
        fishes.push_back(fishTemplate->Copy(fishContainer)->Find<Game4Fish>());
    std::vector<Vec2> places;
    for (size_t i = 0; i < fishes.size(); ++i) {
        if (i >= Controller.fishes.size()) {
            fishes[i]->object->SetActive(false);
            continue;
        }
        const Game4Appetite appetite = Controller.fishes[i];
        places.push_back(Game4Controller::FarFrom(places, water));
        fishes[i]->Come(appetite == Game4Appetite::Guest ? guest : hungry, appetite, places.back(), round.fishScale);
        fishes[i]->object->SetIndex(Random::Below(fishContainer->ChildCount()));
    }
    Swim(round.moveSpeed);
}

void Game4Sea::Swim(float speed)
{
    HOTFIX(speed);
    for (const Ref<Game4Fish>& fish : fishes)
        fish->Swim(speed, water);
}

// They give way to each other, so that none hides another for long.
void Game4Sea::Update()
{
    HOTFIX();
    constexpr float pointsPerSecond = 500;
    for (size_t i = 0; i < Controller.fishes.size(); ++i)
        for (size_t other = 0; other < i; ++other) {
            const Ref<Object> one = fishes.at(i)->object, two = fishes[other]->object;
            const Vec2 apart = one->At() - two->At();
            const float near = 1 - (apart / (fishTemplate->Size() * one->Scale().y)).Length();
            if (near <= 0)
                continue;
            const Vec2 push = apart * (near * pointsPerSecond * Clock::step / std::max(apart.Length(), 1.f));
            one->SetAt(Game4Controller::Within(water, one->At() + push));
            two->SetAt(Game4Controller::Within(water, two->At() - push));
        }
}

Ref<Game4Fish> Game4Sea::AnyHungry() const
{
    HOTFIX();
    const auto hungry = std::ranges::find(Controller.fishes, Game4Appetite::Hungry);
    return hungry == Controller.fishes.end() ? nullptr : fishes.at(hungry - Controller.fishes.begin());
}

void Game4Sea::Fall(std::function<void()> then)
{
    HOTFIX(then);
    constexpr float seconds = 1.5f;
    isOpen = isFeedable = false;
    AudioManager::Instance()->PlayBeside("RoundRefresh");
    curtain->SetWorldAt(curtainStartPoint->WorldAt());
    curtain->SetActive(true);
    Animate(this, 0.f, 1.f, seconds,
        [this](float part) {
            curtain->SetWorldAt(Mix(curtainStartPoint->WorldAt(), curtainEndPoint->WorldAt(), part));
            for (const Ref<Game4Fish>& fish : fishes)
                if (fish->object->WorldAt().y > curtain->WorldAt().y)
                    fish->object->SetActive(false);
        })
        .With(Ease::Linear)
        .Then(this, [this, then = std::move(then)] {
            curtain->SetActive(false);
            if (then)
                then();
        });
}

void Game4Sea::Thank()
{
    HOTFIX();
    isOpen = isFeedable = false;
    for (size_t i = 0; i < Controller.fishes.size(); ++i)
        if (Controller.fishes[i] == Game4Appetite::Full)
            fishes.at(i)->Love();
}

// ---- The shell ----

void Game4Sea::Open()
{
    HOTFIX();
    Load(0);
    turret->SetActive(true);
}

void Game4Sea::Close()
{
    HOTFIX();
    turret->SetActive(false);
}

// The dial is full when the child may shoot, and empty after it.
void Game4Sea::Load(float seconds)
{
    loading.Stop();
    fill->SetFilled(1);
    if (seconds <= 0)
        return;
    isFeedable = false;
    loading = Animate(this, 0.f, 1.f, seconds, [this](float part) { fill->SetFilled(part); })
                  .With(Ease::Linear)
                  .Then(this, [this] { isFeedable = isOpen; });
}

void Game4Sea::ShowFoods()
{
    for (int i = 0; i < int(fishFoods.size()); ++i) {
        fishFoods[i]->object->SetActive(i < Controller.Supply());
        fishFoods[i]->SetColor(i < Controller.Pellets() ? usable : used);
    }
}

int Game4Sea::FishAt(Vec2 canvas) const
{
    int found = -1;
    float nearest = 150;
    for (size_t i = 0; i < Controller.fishes.size(); ++i) {
        const float away = (fishes.at(i)->object->WorldAt().Flat() - canvas).Length();
        if (fishes[i]->object->IsActive() && away < nearest) {
            nearest = away;
            found = int(i);
        }
    }
    return found;
}

void Game4Sea::OnPress(const TouchEvent& touch)
{
    if (const int fish = FishAt(touch.at); fish >= 0)
        Tap(fish);
}

void Game4Sea::Tap(int fish)
{
    const Ref<SingleGameBase> game = object->FindAbove<SingleGameBase>(); // There is none round the tutorial.
    if (!isOpen || (game && !game->Interactable) || Controller.Pellets() == 0)
        return;
    AudioManager::Instance()->PlayBeside("GameClick");
    if (isFeedable)
        Shoot(fish);
    else
        unfeedableCA->PlayAll();
}

void Game4Sea::Shoot(int fish)
{
    HOTFIX(fish);
    const Ref<Object> aim = fishes.at(fish)->object;
    if (!Controller.Shoot())
        return;
    ShowFoods();
    Load(feedCoolDown);
    ScaleTo(turret, 1, 0.3f).From(Vec3 { 1.1f, 0.88f, 1 }).With(Ease::Pop);

    constexpr float pointsPerSecond = 2000;
    const Vec3 from = muzzle->WorldAt();
    const float seconds = std::min((aim->WorldAt() - from).Length() / pointsPerSecond, feedCoolDown / 2);
    flyingFishFood->SetWorldAt(from);
    flyingFishFood->SetActive(true);
    Animate(this, 0.f, 1.f, seconds,
        [=, this](float part) { // It follows the fish.
            flyingFishFood->SetWorldAt(Mix(from, aim->WorldAt(), part));
        })
        .With(Ease::Linear)
        .Then(this, [this, fish] { Land(fish); });
    onShot(seconds);
}

void Game4Sea::Land(int index)
{
    HOTFIX(index);
    flyingFishFood->SetActive(false);
    const Ref<Game4Fish> fish = fishes.at(index);
    const Game4Appetite was = Controller.Feed(index);
    ShowFoods();
    if (was == Game4Appetite::Hungry) {
        fish->Eat();
        Bubble(fish);
    } else {
        fish->Refuse();
    }
    onFed(fish, was);
}

void Game4Sea::Bubble(Ref<Game4Fish> fish)
{
    HOTFIX(fish);
    bubbles->SetActive(false);
    bubbles->SetWorldAt(fish->object->WorldAt());
    bubbles->SetActive(true);
    AudioManager::Instance()->PlayBeside("BubbleBurst");
}
