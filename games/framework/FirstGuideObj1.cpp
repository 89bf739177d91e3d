#include "games/framework/FirstGuideObj1.h"
#include "framework/AudioManager.h"
#include "stage/Clock.h"
#include "widgets/UiEventListener.h"

COMPONENT(FirstGuideObj1, Component)

void FirstGuideObj1::Init(Ref<Object> guideObj1Mask, Ref<CommonAnimationNew> maveloAnim)
{
    HOTFIX(guideObj1Mask, maveloAnim);
    target = guideObj1Mask;
    mascot = maveloAnim;
}

void FirstGuideObj1::Rest()
{
    HOTFIX();
    if (!std::exchange(isShow, false))
        return;
    if (mascot)
        mascot->object->SetScale(0);
    parent->SetScale(1);
    parent->SetAt({});
    object->SetActive(true);
    for (const Ref<Object>& hidden : { firstGuideMask, shou, laba1, laba2, laba3, desc1, desc2 })
        hidden->SetActive(false);
    for (const Ref<Object>& sentence : { desc1, desc2 })
        sentence->SetAt({ 0, sentence->At().y });
    UiEventListener::Get(object)->onClick.Set(this, [this](Ref<Object>) { isTapped = true; });
    Start(PlaySpeaker());
    Start(PlayGuide());
}

Routine FirstGuideObj1::PlaySpeaker()
{
    while (true) {
        for (const Ref<Object>& wave : { laba1, laba2, laba3 }) {
            wave->SetActive(true);
            WAIT(RealSeconds(labaTimer));
        }
        for (const Ref<Object>& wave : { laba1, laba2, laba3 })
            wave->SetActive(false);
        WAIT(RealSeconds(labaTimer));
    }
}

Routine FirstGuideObj1::Wait(float seconds)
{
    isTapped = false;
    const double end = Clock::real + seconds;
    WAIT(When([=, this] { return isTapped || Clock::real >= end; }));
}

Routine FirstGuideObj1::PlayGuide()
{
    WAIT(RealSeconds(0.3f));
    AudioManager::Instance()->PlaySound(audioNames.at(0));
    desc1->SetActive(true);
    anim1->PlayScale(0);
    WAIT(Wait(3.8f));
    anim1->PlayPoint(0);
    WAIT(RealSeconds(animTimer));

    AudioManager::Instance()->PlaySound(audioNames.at(1));
    desc2->SetActive(true);
    anim2->PlayScale(0);
    WAIT(Wait(waitNextTimer));
    anim2->PlayPoint(0);
    WAIT(RealSeconds(animTimer));

    desc1->SetActive(false);
    desc2->SetActive(false);
    MoveTo(parent, newPos->At(), moveTimer).With(Ease::Linear).InRealTime();
    ScaleTo(parent, 0, moveTimer).With(Ease::Linear).InRealTime();
    WAIT(RealSeconds(moveTimer + 0.3f));

    firstGuideMask->SetActive(true);
    shou->SetActive(true);
    if (mascot)
        mascot->PlayScale(0);
    WAIT(EndOfFrame());
    hollowOutMask->SetTarget(target);
    if (target) // The button stands elsewhere on each kind of screen.
        shou->SetWorldAt(target->ToWorld(target->Area().At({ 0.84f, 0.3f })));
    object->SetActive(false);
}
