#pragma once
#include <string>
#include <vector>

// What the rules take from the app's tables: games and levels, prices, gifts. Whoever starts the server may hand in
// what the tables say; until a table exists, this is it.
struct Facts {
    struct Game {
        int id;
        int ability;       // 10 to 60
        bool isForReaders; // Letters, sums or much text: from seven years.
        bool isForTasks = true;
        int levels = 20;
    };
    struct Item {
        int id;
        int price;             // in gold
        bool isForSale = true; // The others are handed out only.
    };
    struct Gift {
        int gold;
        int item;
    };
    struct Prize {
        std::string id;
        int weight; // among all weights
        int gold;
        int item;
    };
    struct CoinTask {
        int id;
        int coins;
    };

    // The newest app that there is. Without a version it is the one that asks.
    struct Release {
        std::string version, size = "60", notes = "修复了一些小问题。"; // size of its installer in megabytes
        bool isForced = false;
    };

    Facts();
    void AddGamesOf(const std::string& package); // the games of the app's own table, which may be newer
    const Game* FindGame(int id) const;
    int AbilityOfTraining(int id) const; // 0 when there is none

    std::string PercentageFor(double share) const; // as the chart of all children spells it

    std::vector<Game> games;
    int planDays = 365;
    std::vector<int> preferredAbility; // for preference 1 to 12; 0: all alike
    std::vector<Item> items;
    std::vector<Gift> dayGifts;  // for plan day 1 to 7
    std::vector<Gift> signGifts; // for sign-in day 1 to 7
    std::vector<Prize> prizes;
    std::vector<CoinTask> coinTasks;
    std::vector<int> surveys;
    std::vector<int> courses;
    std::vector<std::string> badWords; // that no nickname may hold
    Release release;
    std::string notice; // why the server rests: [{ "type": "1", "value": "…" }]. Empty: it runs.
};
