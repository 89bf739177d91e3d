/*
 * Keeps the parsed tables in one map under their lower-case names. GetValueByKey asks
 * GetCacheData, which asks AddCacheData, and only a name that the map lacks goes on to
 * BundleManager. The pointers handed out lead into that map, so Forget ends them.
 */
#include "framework/CommonConfigManager.h"
#include "framework/BundleManager.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "stage/HotFix.h"
#include "stage/Script.h"
#include <map>

static PerRun<std::map<std::string, Json>> BaseData;

static std::string Key(std::string_view name)
{
    // tolower is undefined for negative chars, hence the unsigned char.
    std::string key(name);
    std::ranges::transform(key, key.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return key;
}

const Json* CommonConfigManager::GetCacheData(std::string_view name)
{
    HOTFIX_STATIC(name);
    const Json* table = AddCacheData(name);
    if (!table)
        FrameworkNecessaryUtils::Log("无法获取 或者 未加载 本地配置数据 =" + std::string(name));
    return table;
}

const Json* CommonConfigManager::AddCacheData(std::string_view name)
{
    HOTFIX_STATIC(name);
    const std::string key = Key(name);
    if (const auto known = BaseData->find(key); known != BaseData->end())
        return &known->second;
    std::optional<Json> table = BundleManager::GetCommonJsonData(key, "CommonResources");
    // A failure is not remembered: the next call tries to load the table again.
    if (!table) {
        FrameworkNecessaryUtils::Log("无法加载本地配置表=" + key);
        return nullptr;
    }
    // A std::map does not move its entries when it grows, so pointers given out earlier survive
    // this insertion.
    return &BaseData->emplace(key, std::move(*table)).first->second;
}

void CommonConfigManager::Forget() { BaseData->clear(); }

std::optional<std::string> CommonConfigManager::GetValueByKey(
    std::string_view configName, std::string_view key, std::string_view value, std::string_view targetKey)
{
    HOTFIX_STATIC(configName, key, value, targetKey);
    const Json* table = GetCacheData(configName);
    const Json* row = table ? MiscUtils::MathJsonByIndex(*table, value, key) : nullptr;
    return row ? std::optional(row->TryGetString(targetKey, "")) : std::nullopt;
}

CALLS(CommonConfigManager::GetCacheData, CommonConfigManager::AddCacheData, CommonConfigManager::Forget,
    CommonConfigManager::GetValueByKey)
