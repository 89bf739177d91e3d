#include "for-modules/Headicon.h"
#include "framework/CommonConfigManager.h"
#include "framework/RuntimeTool.h"
#include "utils/Linq.h"
#include "utils/MiscUtils.h"

COMPONENT(Headicon, Component)

void Headicon::Reflash()
{
    HOTFIX();
    const Json* table = CommonConfigManager::GetCacheData("HeadSkuConfig");
    const std::vector<const Json*> avatars =
        table ? MiscUtils::MathJsonsByIndex(*table, "1", "Type") : std::vector<const Json*>();
    if (avatars.empty())
        return;
    for (const Ref<Picture>& icon : icons) {
        const Json& avatar = *Linq::Random(avatars);
        icon->SetSprite(RuntimeTool::GetInteriorHeadSprite(std::to_string(avatar.TryGetInt("SKUId", -1))));
    }
}
