/*
 * Holds the training plan's abilities, grouped by age range, and picks those for a child's age.
 * LoadTrainJson builds the groups from the TrainingConfig table, and AbilitiesInOrder calls it
 * when there are none, while GetGroupAbilityForAge only searches what is loaded. The pointers they
 * return lead into abilityGroupData, so the next load makes them invalid.
 */
#include "framework/DataManager.h"
#include "content/Table.h"
#include "framework/CommonConfigManager.h"
#include "framework/DisplayTexts.h"
#include "framework/MultilingualManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "stage/Random.h"
#include <fmt/format.h>

DataManager& DataManager::Instance()
{
    static PerRun<DataManager> instance;
    return *instance;
}

namespace {
// A row as the table has it: title, desc and help are ids of texts, and the colors lack their "#".
struct Row {
    FIELDS(id, minAge, maxAge, iconId, title, desc, help, abilityGroup, color1, color2)
    std::string id, iconId, title, desc, help, color1, color2;
    int minAge = 0, maxAge = 0;
    std::vector<std::string> abilityGroup;
};
}

void DataManager::LoadTrainJson()
{
    abilityGroupData.clear();
    // It points into the groups just cleared. If the table is missing, the groups stay empty and
    // the next AbilitiesInOrder tries again.
    curAbilityData = nullptr;
    const Json* table = CommonConfigManager::GetCacheData("TrainingConfig");
    if (!table)
        return;
    const auto textOf = MultilingualManager::GetTextDescribeFromId;
    for (const Row& row : RowsOf<Row>(*table)) {
        // Rows belong together only if both bounds agree: 3 to 4 and 3 to 5 are two groups.
        auto group = std::ranges::find_if(
            abilityGroupData, [&](const AgeGroup& g) { return g.minimum == row.minAge && g.maximum == row.maxAge; });
        if (group == abilityGroupData.end())
            group = abilityGroupData.insert(group, { row.minAge, row.maxAge, {} });
        // A second row with the same id and ages replaces the first.
        group->abilities[row.id] = { .id = row.id,
            .minAge = row.minAge,
            .maxAge = row.maxAge,
            .iconId_L = "L_" + row.iconId,
            .iconid_S = "S_" + row.iconId,
            .title = textOf(row.title),
            .des = textOf(row.desc),
            .helpDes = textOf(row.help),
            .color2 = MiscUtils::TryParseHtmlString("#" + row.color2),
            .color1 = MiscUtils::TryParseHtmlString("#" + row.color1),
            .games = {},
            .abilityGroupIds = row.abilityGroup };
    }
}

// With age at -1, a first call with 5 gives true and a second one false.
bool DataManager::IsChangeAge(int value) { return std::exchange(age, value) != value; }

DataManager::Abilities* DataManager::GetGroupAbilityForAge(int years)
{
    // Both bounds belong to the group; where groups overlap, the first one wins.
    for (AgeGroup& group : abilityGroupData)
        if (group.minimum <= years && years <= group.maximum)
            return &group.abilities;
    return nullptr;
}

std::vector<AbilityData*> DataManager::AbilitiesInOrder(int years)
{
    if (abilityGroupData.empty())
        LoadTrainJson();
    Abilities* group = GetGroupAbilityForAge(years);
    // Years to the nearer bound. For groups 3 to 4 and 5 to 6, an age of 8 is 4 and 2 away and
    // gets the second; an age of 2 is 1 and 3 away and gets the first.
    const auto away = [years](const AgeGroup& one) { return std::max(one.minimum - years, years - one.maximum); };
    if (!group && !abilityGroupData.empty()) // Whoever is older than the table knows trains like the oldest ones.
        group = &std::ranges::min_element(abilityGroupData, {}, away)->abilities;
    std::vector<AbilityData*> all;
    if (group)
        for (auto& [id, ability] : *group)
            all.push_back(&ability);
    // Compared as text, so "L_10" comes before "L_2".
    std::ranges::sort(all, {}, &AbilityData::iconId_L);
    return all;
}

std::string DataManager::GetStarMantar(int star)
{
    constexpr int shares[] = { 5, 13, 39, 95 };
    // 2 stars give 39%; a number outside 0 to 3 gives 0%.
    return fmt::format("超越{}%同龄的小朋友", star >= 0 && star < 4 ? shares[star] : 0);
}

std::string DataManager::GetRandomSettleLage()
{
    return MultilingualManager::GetTextDescribeFromId(fmt::format("30000300{}", Random::Between(672, 674)));
}

static const HotModule::Word words[] = {
    { "DataManager.LoadTrainJson", [] { DataManager::Instance().LoadTrainJson(); } },
    { "DataManager.IsChangeAge", [](int age) { return DataManager::Instance().IsChangeAge(age); } },
};
CALLS(DataManager::GetStarMantar, DataManager::GetRandomSettleLage)
