#include "server/Call.h"
#include "server/Desk.h"
#include "server/tests/ForgetfulDisk.h"
#include "server/tests/World.h"
#include "utils/Hashes.h"
#include <atomic>
#include <filesystem>
#include <unistd.h>

using namespace server;

using namespace protocol;

namespace {

// The server's store and rules on a disk that forgets.
struct House {
    explicit House(const std::string& file, std::mt19937_64& random)
        : store(file, ForgetfulDisk::name)
        , rules(
              store, SomeFacts(), [&random] { return random(); }, [](const std::string&) {})
        , desk(store, rules, [] { return 1'767'000'000'000; })
    {
        desk.Open();
    }
    Store store;
    Rules rules;
    Desk desk;
};

struct Child {
    std::string token;
    std::vector<Msg_C2S> settled;
    size_t answered = 0; // All, or all but the last.

    void SignIn(House& house, int number)
    {
        Msg_C2S login;
        login.set_protoid(REQUEST_LOGIN_C2S);
        login.mutable_requestlogin()->set_machinecode(std::to_string(number));
        token = house.desk.Ask(login).envelope->requestlogin().token();
    }
    void Play(House& house) // until the lights go out
    {
        try {
            for (;;) {
                Msg_C2S start;
                start.set_token(token);
                start.set_protoid(REQUEST_START_GAME_C2S);
                start.mutable_requeststartgame()->set_gameid(1);
                Msg_C2S settle;
                settle.set_token(token);
                settle.set_protoid(REPORT_GAME_SETTLE_C2S);
                ReportGameSettle_C2S& report = *settle.mutable_reportgamesettle();
                report.set_gamerecordid(house.desk.Ask(start).envelope->requeststartgame().gamerecordid());
                report.set_gameid(1);
                report.set_gamelevel(1);
                report.set_star(3);
                report.set_success(true);
                settled.push_back(settle);
                house.desk.Ask(settle);
                ++answered;
            }
        } catch (const std::runtime_error&) {
        }
    }
};

}

TEST(PowerLoss, NoAnsweredResultIsLostAndNoneIsPaidTwice)
{
    ForgetfulDisk::Register();
    const std::string folder = testing::TempDir() + "power-" + std::to_string(getpid());
    const int rounds = IsLong() ? 100 : 15;
    int64_t all = 0;
    for (int round = 0; round < rounds; ++round) {
        std::mt19937_64 random(round);
        std::filesystem::create_directories(folder);
        std::vector<Child> children(16);
        {
            House house(folder + "/server.db", random);
            for (size_t i = 0; i < children.size(); ++i)
                children[i].SignIn(house, static_cast<int>(i));
            std::vector<std::thread> threads;
            for (Child& child : children)
                threads.emplace_back([&] { child.Play(house); });
            std::this_thread::sleep_for(std::chrono::microseconds(5000 + random() % 60'000));
            ForgetfulDisk::CutPower();
            for (std::thread& thread : threads)
                thread.join();
        }
        ForgetfulDisk::Return([&] { return random(); });

        House house(folder + "/server.db", random);
        EXPECT_EQ(house.store.Text("PRAGMA integrity_check", {}), "ok");
        int64_t results = 0;
        for (Child& child : children) {
            // What was answered is there already, before anything is sent again.
            const int64_t gold = house.store.Number("SELECT gold FROM user JOIN token ON user = id WHERE digest = ?",
                { MiscUtils::GetSha256Hash(child.token) });
            EXPECT_GE(gold, static_cast<int64_t>(child.answered) * 5) << "round " << round;
            EXPECT_LE(gold, std::ssize(child.settled) * 5) << "round " << round;
            // The device repeats what it had no answer to, and sometimes more.
            for (size_t i = child.settled.size() - std::min<size_t>(child.settled.size(), 3); i < child.settled.size();
                 ++i)
                EXPECT_EQ(house.desk.Ask(child.settled[i]).envelope->reportgamesettle().gold(), 5);
            results += std::ssize(child.settled);
        }
        EXPECT_EQ(house.store.Number("SELECT SUM(gold) FROM user", {}), results * 5);
        all += results;
        std::filesystem::remove_all(folder);
    }
    EXPECT_GT(all, 0);
}
