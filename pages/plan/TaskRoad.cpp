#include "pages/plan/TaskRoad.h"
#include "framework/AudioManager.h"
#include "framework/TipManager.h"
#include "stage/Layout.h"
#include "widgets/CommonAnimationNew.h"

COMPONENT(TaskRoad, Component)

void TaskRoad::Show(int done)
{
    HOTFIX(done);
    for (int i = 0; i < int(stops.size()); ++i) {
        const Ref<Object> stop = stops[i];
        stop->Child("Later")->SetActive(i > done);
        stop->Child("Round")->SetActive(i <= done);
        stop->Child("Now")->SetActive(i == done);
        stop->Child("Done")->SetActive(i < done);
        stop->Find<Picture>()->SetColor(i > done ? color1 : color2);
        const Ref<CommonAnimationNew> pulse = stop->Find<CommonAnimationNew>();
        pulse->Stop();
        stop->SetScale(1);
        if (i == done)
            pulse->PlayScale(0);
        if (i == int(lines.size()))
            continue; // the last one
        lines[i]->object->SetActive(stop->IsActive());
        lines[i]->SetColor(i < done - 1 ? color2 : color1);
    }
}

void TellClosed(std::string_view sound, std::string_view text)
{
    AudioManager::PlayCommon(sound);
    TipManager::OpenTip(TipType::SimpleTip, text);
}

void CentreDay(Ref<Object> dayParent, int index)
{
    constexpr float card = 216, pitch = 240; // a card, and one with its gap
    const Ref<Row> row = dayParent->Find<Row>();
    row->padding.left = row->padding.right = (dayParent->Parent()->Area().Width() - card) / 2;
    Layout::Now(dayParent);
    dayParent->SetAt({ -pitch * float(index), 0 });
}
