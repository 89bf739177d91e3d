#pragma once
#include <map>
#include <string>
#include <vector>

namespace server {
// What the rules take from the app's tables: games and levels, prices, gifts. Whoever starts the server may hand in
// others.
struct Facts {
    struct Game {
        int id;
        int ability; // 10 to 60
        int levels = 0;
        bool isForReaders = false; // From seven years
        bool isForTasks = true;
        bool isAllOpen = false;    // Nobody has to win a level for the next one.
        std::vector<int> parts {}; // of its ability that it trains: 101 to 103, …

        double AgeOf(int level) const;  // for children of so many years it is made
        int SecondsOf(int level) const; // that such a child takes for it
        std::vector<double> ages {};    // by level; without them the levels lead from 3 years to 10
        std::vector<int> seconds {};
    };
    struct Item {
        int id;
        int price;             // in gold
        bool isForSale = true; // The others are handed out only.
    };
    struct Gift {
        int gold = 0;
        int luckyCoins = 0;
        int item = 0;
        int goldIfOwned = 0; // in place of the item
    };
    struct Prize {
        std::string id;
        int weight; // among all weights
        Gift gift;
    };
    struct Survey { // for children
        int id;
        int ageType = 0; // as in profiles; 0: for all
        bool isRecommended = false;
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

    static const Facts& OfApp(); // from the tables that lie beside this program, packed; throws when one is missing
    const Game* FindGame(int id) const;
    int AbilityOfTraining(int id) const; // 0 when there is none

    std::vector<Game> games;
    std::vector<Item> items;
    std::vector<Gift> signGifts; // for sign-in day 1 to 7
    std::vector<Prize> prizes;
    std::vector<Survey> surveys;
    std::vector<int> courses;     // for parents
    std::map<int, int> questions; // of the first start, each with the ability that it asks about

    // These stand in no table.
    int planDays = 365;
    std::vector<std::vector<int>> preferences { {}, { 10, 20 }, { 40, 60 }, { 50 } }; // their abilities come first
    std::vector<Gift> dayGifts { { .item = 100014, .goldIfOwned = 20 }, { .item = 100006, .goldIfOwned = 20 },
        { .item = 100013, .goldIfOwned = 20 }, { .gold = 20 }, { .gold = 20 }, { .item = 100002, .goldIfOwned = 20 },
        { .gold = 50 } };                                               // for plan day 1 to 7
    std::vector<CoinTask> coinTasks { { 1002, 2 }, { 1003, 1 } };       // Training and signing in, each day anew.
    std::vector<std::string> badWords { "傻", "笨蛋", "白痴", "混蛋" }; // that no nickname may hold
    Release release {};
    bool takesOutsideAccounts = false; // Their names come without any proof: for tests only.
    // On a family's own machine, which nobody else reaches: whoever asks is told the codes for phones, accounts stay
    // since a child may set any date, and data that nobody can read any more begins anew. Everywhere else it is a
    // service that somebody keeps.
    bool isAtHome = false;
    std::string notice {}; // why the server rests: [{ "type": "1", "value": "…" }]. Empty: it runs.
};
}
