/*
 * Reveals an object's children one by one in an endless round until Stop puts them back as they
 * were.
 */
#include "for-modules/AudioAnim.h"
#include "stage/HotFix.h"

COMPONENT(AudioAnim, Component)

void AudioAnim::Play()
{
    HOTFIX();
    // Taken before HideAll, or every child would be remembered as hidden.
    if (imgs.empty())
        for (const Ref<Object>& child : object->Children())
            imgs.emplace_back(child, child->IsActive());
    Component::Stop(showing);
    HideAll();
    showing = Start(Show());
}

void AudioAnim::Stop()
{
    HOTFIX();
    Component::Stop(showing);
    for (const auto& [img, wasShown] : imgs)
        if (img)
            img->SetActive(wasShown);
}

Routine AudioAnim::Show()
{
    for (;;) {
        for (const auto& [img, wasShown] : imgs) {
            WAIT(Seconds(dirTime));
            if (img)
                img->SetActive(true);
        }
        // Shows the full set for a moment, and keeps the loop waiting even without children.
        WAIT(Seconds(dirTime));
        HideAll();
    }
}

void AudioAnim::HideAll()
{
    for (const auto& [img, wasShown] : imgs)
        if (img)
            img->SetActive(false);
}
