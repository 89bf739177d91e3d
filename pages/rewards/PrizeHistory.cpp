#include "pages/rewards/PrizeHistory.h"
#include "framework/CommonConfigManager.h"
#include "framework/EternalAppObject.h"
#include "framework/MultilingualManager.h"
#include "stage/Log.h"

Sprite PrizeHistory::Picture() const { return BundleManager::GetSprite(PicID, *EternalAppObject::commonIconAb); }
std::string PrizeHistory::Name() const { return MultilingualManager::GetTextDescribeFromId(LangageID); }

std::vector<PrizeHistory> PrizeHistory::All()
{
    std::vector<PrizeHistory> all;
    if (const Json* table = CommonConfigManager::GetCacheData("PrizeList"))
        for (const Json& row : table->Rows())
            all.push_back(
                { row.TryGetString("ItemID", ""), row.TryGetString("PicID", ""), row.TryGetString("LangageID", ""),
                    row.TryGetInt("Num", -1), row.TryGetInt("Type", -1), row.TryGetInt("GiftId", 0) });
    return all;
}

const PrizeHistory* PrizeHistory::Find(const std::vector<PrizeHistory>& all, std::string_view itemId)
{
    const auto found = std::ranges::find(all, itemId, &PrizeHistory::ItemID);
    if (found != all.end())
        return &*found;
    WriteLog(LogKind::Error, "the table PrizeList has no prize " + std::string(itemId));
    return nullptr;
}
