#include "pages/parents/SettingsList.h"
#include "framework/UIUtils.h"

COMPONENT(SettingsList, Component)

void SettingsList::Tidy()
{
    Ref<Object> last;
    for (const Ref<Object>& row : object->Children()) {
        if (!row->IsActive())
            continue;
        last = row;
        row->Child("Line")->SetActive(true);
    }
    object->SetActive(bool(last));
    if (last)
        last->Child("Line")->SetActive(false);
}

void SettingsList::Lead(Ref<Object> row, std::function<void()> way)
{
    row->SetActive(bool(way));
    if (way)
        UIUtils::OnClick(row, std::move(way));
}
