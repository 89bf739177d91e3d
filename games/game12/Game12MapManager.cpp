#include "games/game12/Game12MapManager.h"
#include "framework/AudioManager.h"
#include "stage/HotFix.h"
#include "widgets/CommonAnimation.h"
#include <algorithm>

COMPONENT(Game12MapManager, Component)

void Game12MapManager::Created()
{
    constexpr int count = 20;
    for (int i = 0; i < count; ++i) {
        items.push_back(itemTf->Copy(mapParent)->Find<Game12Item>());
        items.back()->object->SetActive(true);
    }
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add<&Game12MapManager::OnPress>(this);
    touch->onRelease.Add<&Game12MapManager::OnRelease>(this);
}

void Game12MapManager::Show(const std::vector<Game12Guest>& guests)
{
    HOTFIX(guests);
    for (const Ref<Game12Item>& item : items)
        item->Hide();
    for (const Game12Guest& guest : guests)
        items.at(guest.place)->Show(allSps.at(guest.animal), guest.isClick);
    AudioManager::Instance()->PlayBeside("Game_Back");
}

void Game12MapManager::PlayWaveCa(std::function<void()> then)
{
    HOTFIX(then);
    AudioManager::Instance()->PlayBeside(sound); // The praise is still heard.
    roundAnim->pointEndAction.Set(this, [this, then = std::move(then)] {
        roundAnim->object->SetActive(false);
        then();
    });
    roundAnim->object->SetActive(true);
    roundAnim->PlayPoint();
}

// The nearest animal takes the tap: small fingers land beside it.
void Game12MapManager::OnPress(const TouchEvent& touch)
{
    constexpr float reach = 130;
    const auto far = [&](const Ref<Game12Item>& item) {
        return item->IsReady() ? item->object->OnPlane(touch.at).Length() : reach;
    };
    const auto nearest = std::ranges::min_element(items, {}, far);
    if (finger != none || far(*nearest) >= reach)
        return;
    finger = touch.finger;
    onClick(int(nearest - items.begin()));
}

void Game12MapManager::OnRelease(const TouchEvent& touch)
{
    if (touch.finger == finger)
        finger = none;
}
