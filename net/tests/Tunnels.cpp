#include "net/OfflineManager.h"
#include "net/SocketClient.h"
#include "net/tests/Net.h"

using namespace protocol;
using Kind = server::Trouble::Kind;

namespace {

// A child who plays on a train: the network comes and goes, answers get lost, the app ends in the middle.
class Train : public Net {
public:
    explicit Train(uint64_t seed)
        : Net(seed)
        , chance(seed)
    {
        patience = 4;
    }
    void TestBody() override { }

    void Ride()
    {
        SignIn();
        const int64_t before = Gold();
        for (int step = 0; step < 60; ++step)
            Step();

        // In the sun again
        server.GetTroubles().Clear();
        Reach(true);
        Pass(130);
        if (OfflineManager::Instance()->IsNeedUpLoadOfflineData())
            OfflineManager::Instance()->UploadOfflineData();
        Pass(5);
        EXPECT_FALSE(OfflineManager::Instance()->IsNeedUpLoadOfflineData());
        EXPECT_EQ(Gold() - before, earned);
    }

private:
    int Below(int end) { return int(chance() % uint64_t(end)); }

    void Restart()
    {
        const std::string token = *Session::token, user = *Session::userId;
        End();
        Start();
        Session::token = token;
        Session::userId = user;
    }

    void Play()
    {
        const int star = 1 + Below(3);
        // No start, no record: such a play only brings stars on the device.
        if (const int64_t record = StartGame()) {
            if (Below(3) == 0)
                Reach(false);
            earned += 2 * star - 1;
            MessageProcessor::SendHttpMessage(ResultOf(record, star));
        }
    }

    void Step()
    {
        if (Below(3) == 0)
            Reach(true);
        switch (Below(8)) {
        case 0:
            Reach(!isThere);
            break;
        case 1:
            Restart();
            break;
        case 2: {
            constexpr Kind kinds[] = { Kind::Late, Kind::LostRequest, Kind::LostAnswer, Kind::CutAnswer, Kind::Garbage,
                Kind::Refused, Kind::EmptyAnswer, Kind::Repeated };
            server.GetTroubles().Clear();
            server.GetTroubles().Add({ .kind = kinds[Below(8)], .times = 1 + Below(3), .seconds = double(Below(130)) });
            break;
        }
        case 3:
            server.Restart();
            break;
        case 4: // back on the main page
            if (OfflineManager::Instance()->IsNeedUpLoadOfflineData() && !OfflineManager::Instance()->IsOffline())
                OfflineManager::Instance()->UploadOfflineData();
            break;
        default:
            Play();
        }
        Pass(Below(4) ? Below(20) * 0.1 : Below(60));
    }

    int64_t earned = 0;
    std::mt19937_64 chance;
};

}

TEST(Tunnels, EveryResultArrivesExactlyOnce)
{
    const char* one = std::getenv("SEED");
    const uint64_t first = one ? std::stoull(one) : 1, last = one ? first : IsLong() ? 40 : 4;
    for (uint64_t seed = first; seed <= last && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE("play it again with SEED=" + std::to_string(seed));
        Train(seed).Ride();
    }
}
