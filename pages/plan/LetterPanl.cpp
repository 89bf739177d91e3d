#include "pages/plan/LetterPanl.h"
#include "framework/AudioManager.h"
#include "widgets/UiEventListener.h"

COMPONENT(LetterPanl, Component)

void LetterPanl::Started()
{
    HOTFIX();
    UiEventListener::Get(poke, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { object->SetActive(false); });
    Start(Play());
}

Routine LetterPanl::Play()
{
    HOTFIX_ROUTINE();
    for (int time = 0; time < 2; ++time) {
        ShakeAnim->PlayAll();
        WAIT(Seconds(1));
    }
    UpAnim->PlayAll();
    WAIT(Seconds(0.8f));
    UpAnim->object->SetIndex(0);
    PageAnim->PlayAll();
    AudioManager::PlayCommon("Sound120");
    for (const Ref<CommonAnimationNew>& piece : gameObjects)
        piece->PlayAll();
    WAIT(Seconds(0.5f));
    poke->SetActive(true);
}
