/*
 * Shows a text by its id and hides it at a click, then runs the callback given with it.
 * IsShow(false) hides it without running or dropping that callback.
 */
#include "for-modules/TalkTeaching.h"
#include "widgets/UiEventListener.h"

COMPONENT(TalkTeaching, Component)

void TalkTeaching::Created() { UiEventListener::Get(object)->onClick.Add<&TalkTeaching::OnClick>(this); }

void TalkTeaching::ShowTalk(std::string id, bool isMask, Callback callback)
{
    HOTFIX(id, isMask, callback);
    callBack = std::move(callback);
    maskLayer->SetActive(isMask);
    talkContent->SetMultilingualID(id);
    object->SetActive(true);
}

void TalkTeaching::IsShow(bool isShow)
{
    HOTFIX(isShow);
    object->SetActive(isShow);
}

void TalkTeaching::SetTalkPos(Vec3 at)
{
    HOTFIX(at);
    talkNode->SetLocalAt(at);
}

void TalkTeaching::SetTalkSize(Vec2 size)
{
    HOTFIX(size);
    talkNode->SetAreaSize(size);
}

void TalkTeaching::OnClick()
{
    HOTFIX();
    object->SetActive(false);
    // Emptied before the call and after hiding, so the callback may itself open the next talk with
    // a new callback.
    if (const Callback then = std::exchange(callBack, nullptr))
        then();
}
