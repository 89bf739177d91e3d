#include "games/teaching/FingerTeaching.h"
#include "stage/HotFix.h"

COMPONENT(FingerTeaching, Component)

void FingerTeaching::Init()
{
    HOTFIX();
    if (!fingerState || (fingerDownAnim && fingerUpAnim))
        return;
    const auto animations = fingerState->FindAllBelow<CommonAnimation>(Object::WithHidden);
    fingerDownAnim = animations.at(0);
    fingerUpAnim = animations.at(1);
}

void FingerTeaching::Play(Ref<CommonAnimation> animation, Callback then)
{
    animation->lastEndAction.Clear();
    if (then)
        animation->lastEndAction.Set(this, std::move(then));
    animation->Play();
}

void FingerTeaching::PlayDown(Callback callback)
{
    HOTFIX(callback);
    object->SetActive(true);
    Play(fingerDownAnim, std::move(callback));
}

void FingerTeaching::PlayDown(Vec3 at, Callback callback)
{
    HOTFIX(at, callback);
    object->SetLocalAt(at);
    PlayDown(std::move(callback));
}

void FingerTeaching::PlayUp(Callback callback)
{
    HOTFIX(callback);
    object->SetActive(true);
    Play(fingerUpAnim, std::move(callback));
}

void FingerTeaching::PlayUp(Vec3 at, Callback callback)
{
    HOTFIX(at, callback);
    object->SetLocalAt(at);
    PlayUp(std::move(callback));
}

void FingerTeaching::PlayMove(Vec3 from, Vec3 to, float time, Callback callback)
{
    HOTFIX(from, to, time, callback);
    object->SetActive(true);
    object->SetLocalAt(from);
    fingerMoveAnim->pointList = { from, to };
    fingerMoveAnim->pointTime = time;
    Play(fingerMoveAnim, std::move(callback));
}

void FingerTeaching::PlayClick(int times, Callback callback)
{
    HOTFIX(times, callback);
    object->SetActive(true);
    playTime = times;
    curPlayTime = 0;
    callBack = std::move(callback);
    once = [this] { PlayDown([this] { PlayUp([this] { SinglePlayEnd(); }); }); };
    times ? once() : SinglePlayEnd();
}

void FingerTeaching::PlayClick(Vec3 at, int times, Callback callback)
{
    HOTFIX(at, times, callback);
    object->SetLocalAt(at);
    PlayClick(times, std::move(callback));
}

void FingerTeaching::PlayDrag(Vec3 from, Vec3 to, int times, Callback callback)
{
    HOTFIX(from, to, times, callback);
    object->SetActive(true);
    playTime = times;
    curPlayTime = 0;
    callBack = std::move(callback);
    once = [this, from, to, time = fingerMoveAnim->pointTime] {
        PlayDown(from, [=, this] { PlayMove(from, to, time, [this] { PlayUp([this] { SinglePlayEnd(); }); }); });
    };
    times ? once() : SinglePlayEnd();
}

void FingerTeaching::SinglePlayEnd()
{
    if (playTime == -1 || ++curPlayTime < playTime)
        return Callback(once)(); // A copy: it may be replaced while it runs.
    if (const Callback then = std::exchange(callBack, nullptr))
        then();
}
