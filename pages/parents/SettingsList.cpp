/*
 * Keeps a panel of rows tidy and gives rows their targets, hiding those that have none.
 */
#include "pages/parents/SettingsList.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OfflineManager.h"
#include "stage/HotFix.h"

COMPONENT(SettingsList, Component)

void SettingsList::Tidy()
{
    HOTFIX();
    Ref<Object> last;
    for (const Ref<Object>& row : object->Children()) {
        if (!row->IsActive())
            continue;
        last = row;
        // Each visible row gets its line back first, since another one may have been last before.
        // With A and C visible and B hidden, only A keeps its line.
        row->Child("Line")->SetActive(true);
    }
    object->SetActive(bool(last));
    if (last)
        last->Child("Line")->SetActive(false);
}

std::function<void()> SettingsList::ToWebsite()
{
    // An empty way makes Lead hide the row.
    if (NetWorkConfigUtils::hosts.website.empty())
        return nullptr;
    return [] {
        // Asked at the tap, as the connection may have changed since.
        if (OfflineManager::Instance()->IsOffline())
            TipManager::OpenTip(TipType::SimpleTip, "30012000490");
        else
            ThirdPartySdkManager::OpenURL(NetWorkConfigUtils::hosts.website);
    };
}

void SettingsList::Lead(Ref<Object> row, std::function<void()> way)
{
    HOTFIX_STATIC(row, way);
    row->SetActive(bool(way));
    if (way)
        UIUtils::OnClick(row, std::move(way));
}
