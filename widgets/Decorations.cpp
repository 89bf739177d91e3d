/*
 * Runs small looping animations as routines: bubbles that restart in turn, and a fish that moves
 * between two points at a changing speed. Enabling either component starts its routines, which
 * then wait from frame to frame or for a set time. A suit's animation plays only on call.
 */
#include "widgets/Decorations.h"
#include "stage/HotFix.h"
#include "stage/Random.h"

COMPONENT(bubble, Component)
COMPONENT(FishAnim, Component)
COMPONENT(SuitsPlay, Component)

void bubble::Enabled()
{
    HOTFIX();
    for (const auto& group : { caS1, caS2, caS3, caS4, caS5 })
        Start(Rise(group));
}

Routine bubble::Rise(std::vector<Ref<CommonAnimationNew>> group)
{
    HOTFIX_ROUTINE(group);
    // With four bubbles each one restarts every 2.4 seconds. An empty group ends the loop before
    // the remainder by its size is taken.
    group.resize(std::min<size_t>(group.size(), 4));
    for (size_t i = 0; !group.empty(); i = (i + 1) % group.size()) {
        group[i]->PlayAlpha(0)->PlayPoint(0);
        WAIT(Seconds(0.6f));
    }
}

void FishAnim::Play()
{
    HOTFIX();
    // Two routines at once would both advance time and double the speed.
    Stop(routine);
    routine = Start(Swim());
}

Routine FishAnim::Swim()
{
    float speed = 1 / 60.f, fromSpeed = speed, toSpeed = speed; // parts of the way in a sixtieth of a second
    float speedTime = 0, upDownTime = 0;                        // upDownTime: where on the way the speed changes next
    while (true) {
        WAIT(NextFrame());
        speedTime += Clock::step;
        speed = Mix(fromSpeed, toSpeed, std::min(speedTime, 1.f));
        // At 1/60 the whole way takes one second, whatever the frame rate.
        time += speed * 60 * Clock::step;
        object->SetWorldAt(Mix(startPos, endPos, std::min(time, 1.f)));
        if (time > upDownTime) {
            // Passing 0.3 just after a mark of 0.29 puts the next mark between 0.59 and 0.9. Once
            // the sum reaches 1, the speed holds until the end.
            const float next = time + upDownTime;
            upDownTime = next >= 1 ? 1 : Random::Between(std::min(next, 0.9f), 0.9f);
            fromSpeed = speed;
            toSpeed = Random::Between(0.001f, 0.01f);
            speedTime = 0;
        }
        if (time >= 1) {
            upDownTime = time = 0;
            if (!isLoop)
                co_return;
            if (isPingPong) {
                std::swap(startPos, endPos);
                // The sign keeps the angle from growing: 0 becomes 180, then 0 again.
                object->SetAngles(object->Angles() + Vec3 { 0, object->Angles().y > 0 ? -180.f : 180.f, 0 });
            }
        }
    }
}

void SuitsPlay::AnimPlay()
{
    HOTFIX();
    if (clickAnim)
        clickAnim->Play();
}
