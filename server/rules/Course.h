#pragma once
#include "server/Call.h"
#include <map>

namespace server {
// A child's way through one course of training. It has days, each day has places for games, and the next day opens
// when its forerunner is over.
class Course {
public:
    // The daily plan is course 0, a camp has its own number, and an ability's extra training 100 more than its own.
    static constexpr int plan = 0;
    static constexpr int extraTraining = 100;

    struct Place {
        int64_t id;
        int game;
        bool isDone, isSuccess;
        int star;
    };

    Course(const Call& call, int id)
        : call(call)
        , id(id)
    {
    }

    int LastDay() const;          // that has been opened; 0 before the first
    int FindDay(int asked) const; // The day to show for 0 or a number; none when it is still closed.
    void Open(int day, const std::vector<int>& games) const;
    bool IsBegun(int day) const;
    void DealAnew(int day, const std::vector<int>& games) const;

    std::vector<Place> Places(int day) const;
    bool IsPlayed(int day) const; // every game of it
    int CountDone(int day) const;
    void FillItems(int day, google::protobuf::RepeatedPtrField<protocol::TaskItem>& items) const;

    int64_t ReportedAt(int day) const; // When its report was first read; 0 before that.
    int64_t EndOf(int day) const;      // What is played once more after its report belongs to other days.
    int64_t TrainedAt(int day) const;  // When its last game began; with none played as ReportedAt
    void MarkReported(int day) const;
    bool IsOver(int day) const;
    void MarkOver(int day) const;

private:
    const Call& call;
    const int id;
};

// Whose turn it is among the games when a day of a course is dealt.
class Turns {
public:
    Turns(const Call& call, int course, int day);

    // An ability's games that suit the child, those first that have waited longest. Where it has fewer than `enough` of
    // its own, those come with them that train a part of it besides.
    std::vector<int> GamesFor(int ability, size_t enough = 3) const;
    bool IsRested(int game, int days = 3) const; // It has not come for so long.
    int LastDay(int ability) const;              // on which it was trained; 0: not yet
    int TimesLately(int ability) const;          // that it was trained in the last week

private:
    struct Last {
        int day;
        bool isWon;
        int timesLately;
    };
    const Call& call;
    const int day;
    const bool isReader;
    const std::string readsAlone; // what its parents have answered: "1", "0", or nothing yet
    std::map<int, Last> last;     // by game
};

std::vector<int> Exactly(size_t count, std::vector<int> games); // Cut, or begun again where there are too few.
std::vector<int> GamesOfCamp(const Call& call, int camp, int day);

int NextLevel(const Call& call, int game); // that the child has not won yet, or the last one
bool IsSchoolchild(const Call& call);
bool IsSchoolchild(const Call& call, const protocol::SimpleUserInfo& profile); // anybody
}
