/*
 * Moves a row of cakes along a belt into an oven. Show builds the cakes and leaves the belt at
 * rest, Run gives it a speed, and Update then places each cake by the time passed and reports it
 * through onEaten at the mouth. cakes and sent share their index, which onEaten passes on.
 */
#include "games/game18/Game18Conveyor.h"
#include "framework/AudioManager.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Tween.h"
#include <algorithm>

COMPONENT(Game18Cake, Component)
COMPONENT(Game18Conveyor, Component)

void Game18Cake::SetTexture(int cake)
{
    HOTFIX(cake);
    icon->SetSprite(definedCakeTextures.at(cake));
}

void Game18Cake::SetNumber(int counted)
{
    HOTFIX(counted);
    badge->SetActive(true);
    badge->FindBelow<Label>()->SetText(std::to_string(counted));
}

void Game18Conveyor::Show(int number, const std::vector<Game18Sent>& row)
{
    HOTFIX(number, row);
    line = number;
    sent = row;
    oven->SetSprite(definedOvenTextures.at(line));
    for (const Ref<Game18Cake>& old : std::exchange(cakes, {}))
        old->object->Destroy();
    for (const Game18Sent& one : sent) {
        cakes.push_back(cakeTemplate->Copy(cakeContainer)->Find<Game18Cake>());
        cakes.back()->SetTexture(one.cake);
    }
    // Speed 0 makes Update return at once, so nothing moves before Run.
    speed = time = 0;
}

void Game18Conveyor::Run(float moveTime)
{
    HOTFIX(moveTime);
    speed = object->Area().Width() / moveTime;
}

void Game18Conveyor::Update()
{
    HOTFIX();
    if (speed == 0)
        return;
    const float before = time, right = object->Area().max.x + cakeTemplate->Size().x / 2,
                mouth = oven->object->LocalAt().x, edge = mouth + oven->object->Size().x / 2;
    time += Clock::step;
    // Wraps after one picture width, so the belt seems endless.
    belt->SetAt({ -std::fmod(speed * time, belt->Find<Picture>()->OwnSize().x), belt->At().y });
    for (int i = 0; i < std::ssize(cakes); ++i) {
        // Reckoned from the time, not added up step by step, so no error gathers. A cake sent at 2
        // is at the right edge when time is 2.
        const float at = right - speed * (time - sent[i].at), was = right - speed * (before - sent[i].at);
        const Ref<Object> cake = cakes[i]->object;
        cake->SetActive(at <= right && at > mouth);
        cake->SetAt({ at, cake->At().y });
        // Shrinks the badge to nothing by the time the cake's centre reaches the oven's edge; half
        // a cake before it, the scale is 0.5.
        cakes[i]->badge->SetScale(std::clamp((at - edge) / cake->Size().x, 0.f, 1.f)); // It is higher than the oven.
        // Goes on only in the one step that crosses the mouth, so a cake is eaten once.
        if (at > mouth || was <= mouth)
            continue;
        AudioManager::Instance()->PlayBeside("Ding2");
        constexpr float bite = 0.12f, wide = 1.08f;
        Sequence(ScaleTo(oven, wide, bite), ScaleTo(oven, 1, bite));
        onEaten(i);
    }
}

void Game18Conveyor::Bake()
{
    HOTFIX();
    oven->SetSprite(bakingTextures.at(line));
    constexpr float hop = 0.2f, wide = 1.15f;
    Sequence(ScaleTo(oven, wide, hop), ScaleTo(oven, 1, hop)).Repeat(2);
}
