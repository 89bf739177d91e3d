#include "pages/rest/RestClock.h"
#include "stage/HotFix.h"
#include "widgets/ScrollRectChildCenter.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(RestClock, Component)

void RestClock::Created()
{
    HOTFIX();
    Fill(hoursParent, hoursScroll, 0, maxHours);
    Fill(minuteParent, minuteScroll, 1, maxMinutes);
    UiEventListener::Get(btnClose, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Close(); });
    for (const Ref<Object>& button : { btnSetClock, btnStop })
        UiEventListener::Get(button, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { OnSetClock(); });
}

void RestClock::Fill(Ref<Object> list, Ref<ScrollRectChildCenter> wheel, int first, int end)
{
    const Ref<Object> text = list->Child("Text");
    for (int number = first; number < end; ++number) {
        const Ref<Object> made = text->Copy(list);
        made->name = std::to_string(number);
        made->Find<Label>()->SetText(fmt::format("{:02}", number));
    }
    text->Destroy();
    wheel->onItemChanged.Add(this, [](Ref<Object> entry, float away) {
        entry->Find<Label>()->SetColor({ 1, 1, 1, std::max(1 - away, 0.3f) });
    });
}

void RestClock::Refhresh()
{
    HOTFIX();
    Close();
    IsStartClock = false;
    hoursScroll->currentCenter = minuteScroll->currentCenter = nullptr;
}

void RestClock::OnSwich()
{
    HOTFIX();
    if (Close())
        return;
    const bool isFirst = !hoursScroll->currentCenter;
    comes->Show();
    btnSetClock->SetActive(!IsStartClock);
    btnStop->SetActive(IsStartClock);
    if (isFirst) {
        hoursScroll->SetCenter("0");
        minuteScroll->SetCenter("1");
    }
}

bool RestClock::Close()
{
    HOTFIX();
    return comes->Hide();
}

int RestClock::Seconds() const
{
    HOTFIX();
    const auto chosen = [](const Ref<ScrollRectChildCenter>& wheel) {
        return wheel->currentCenter ? std::stoi(wheel->currentCenter->name) : 0;
    };
    return (chosen(hoursScroll) * 60 + chosen(minuteScroll)) * 60;
}

void RestClock::OnSetClock()
{
    HOTFIX();
    if (!comes->object->IsActive() || comes->isSwitchAnimPlaying) // closed, or tapped twice
        return;
    IsStartClock = !IsStartClock;
    action();
    Close();
}
