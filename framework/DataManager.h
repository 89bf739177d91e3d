#pragma once
#include "stage/Fields.h"
#include "stage/Geometry.h"
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace protocol {
class TaskGame;
}

// An ability that the training plan trains.
struct AbilityData {
    FIELDS(id, minAge, maxAge, iconId_L, iconid_S, title, des, helpDes, color1, color2, abilityGroupIds)
    STATE(games)
    std::string id;
    int minAge = 0, maxAge = 0;
    std::string iconId_L, iconid_S; // sprites, large and small
    std::string title, des, helpDes;
    Color color2 { 0, 1, 1 }, color1 { 0, 0, 0 };
    std::vector<protocol::TaskGame> games;
    std::vector<std::string> abilityGroupIds;
};

// The abilities of the training plan by age, and what the child chose of them.
class DataManager {
public:
    static DataManager& Instance();

    void LoadTrainJson();
    bool IsChangeAge(int value); // and remembers it
    using Abilities = std::map<std::string, AbilityData>;
    Abilities* GetGroupAbilityForAge(int years);           // none: nullptr
    std::vector<AbilityData*> AbilitiesInOrder(int years); // as they are shown; loads the table when nobody has yet

    static std::string GetStarMantar(int star = 0); // how many children of this age did less well
    static std::string GetRandomSettleLage();       // a cheer after a game

    int age = -1;
    struct AgeGroup {
        FIELDS(minimum, maximum)
        STATE(abilities)
        int minimum, maximum;
        Abilities abilities;
    };
    std::vector<AgeGroup> abilityGroupData;
    AbilityData* curAbilityData = nullptr; // until the next LoadTrainJson
    std::shared_ptr<protocol::TaskGame> curTaskGame;
};
