/*
 * Shows a text and hides it when its clicker is clicked, then runs CallBack, which stays set for
 * later clicks. Enabled and Disabled add and remove the click listener.
 */
#include "for-modules/TextTeaching.h"
#include "widgets/UiEventListener.h"

COMPONENT(TextTeaching, Component)

void TextTeaching::SetActive(bool isActive)
{
    HOTFIX(isActive);
    object->SetActive(isActive);
}

void TextTeaching::SetID(std::string id)
{
    HOTFIX(id);
    content->SetMultilingualID(id);
}

void TextTeaching::Enabled() { UiEventListener::Get(clicker)->onClick.Add<&TextTeaching::OnClick>(this); }

void TextTeaching::Disabled()
{
    if (clicker)
        UiEventListener::Get(clicker)->onClick.Remove<&TextTeaching::OnClick>(this);
}

void TextTeaching::OnClick()
{
    HOTFIX();
    // Hidden first, so that CallBack may show the hint again.
    object->SetActive(false);
    if (const auto then = CallBack) // A copy: it may set the next one.
        then();
}
