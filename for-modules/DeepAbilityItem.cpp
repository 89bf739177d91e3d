/*
 * Turns a change into one of three marks by its sign, and into a whole percentage: -0.12 reads
 * -12%.
 */
#include "for-modules/DeepAbilityItem.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include <fmt/format.h>

COMPONENT(DeepAbilityItem, Component)

void DeepAbilityItem::setValue(const protocol::AbilityChange& change)
{
    HOTFIX(change);
    // Empty text gives 0 and so shows as no change.
    SetShare(std::strtof(change.value().c_str(), nullptr));
}

void DeepAbilityItem::SetShare(float share)
{
    HOTFIX(share);
    upObj->SetActive(share > 0);
    downObj->SetActive(share < 0);
    noChangeObj->SetActive(share == 0);
    valueTxt->SetText(fmt::format("{:.0f}%", share * 100));
}
