#pragma once
#include "framework/OutLineGameManager.h"
#include <optional>
#include <string>

struct HardGroupModel {
    FIELDS(hardName, minLv, maxLv, gameGrade, IsDisplay)
    std::string hardName; // as it is read
    int minLv = 0, maxLv = 0;
    int gameGrade = 1; // 1 easy, 2 medium, 3 difficult
    bool IsDisplay = true;
};

struct LvStateModel { // what a child of this age need not earn
    FIELDS(age, games)
    int age = 0;
    std::vector<int> games; // All levels up to the largest of these are open.
};

// The levels of a game in free play: by difficulty, and which of them can be played.
struct FreeLevels {
    FIELDS(groups)
    STATE(lock)
    static int AgeOfChild(); // 4 or 6, as the tables have it

    void ReadGroups(int gameId);
    void ReadLock(int gameId, std::optional<int> ofAge = {}); // none: the age of the first row

    static int Open(int gameId); // as many as this device knows to be open,
    static int Next(int gameId); // and which one to offer

    int OpenFromTheStart() const; // the last such level; 0: none
    bool IsOpen(int level, const std::vector<int>& enabled) const;
    bool IsOpenOffline(int level, int gameId) const;                           // as far as this device knows,
    bool IsOpenOffline(int level, const OutLineGameManager::Model& won) const; // or this record says
    static OutLineGameManager::Model Won(int gameId);

    std::vector<HardGroupModel> groups;
    std::optional<LvStateModel> lock;
};
