#include "net/OSSUtils.h"
#include "net/OutLineGameManager.h"
#include "net/ServerTimeManager.h"
#include "net/tests/Net.h"

using namespace protocol;

namespace {
Ref<OutLineGameManager> Stars()
{
    const Ref<OutLineGameManager> stars = OutLineGameManager::Instance();
    stars->ConfirmModel();
    for (const int game : { 1, 2 }) // where no table names them
        if (!stars->GetLineGameModel(game))
            stars->outLineGameModels.push_back({ .gameId = game });
    stars->Save();
    return stars;
}
}

TEST_F(Net, StarsOnlyGoUpAndBelongToOneChild)
{
    Session::userId = "ann";
    const Ref<OutLineGameManager> stars = Stars();
    struct Case {
        int won, shown;
    };
    for (const auto& [won, shown] : { Case { 0, 0 }, Case { 2, 2 }, Case { 1, 2 }, Case { 3, 3 }, Case { 2, 3 } }) {
        stars->SetLocalGameModel(1, 5, won);
        EXPECT_EQ(stars->GetStar(5, 1), shown);
    }
    OutLineGameManager::Model& model = *stars->GetLineGameModel(1);
    EXPECT_THAT(model.needUpdGameLevel, testing::ElementsAre(5));
    EXPECT_TRUE(model.twoStarLevels.empty());

    Session::userId = "ben";
    Stars();
    EXPECT_EQ(stars->GetStar(5, 1), 0);
    Session::userId = "ann";
    stars->ConfirmModel();
    EXPECT_EQ(stars->GetStar(5, 1), 3);
    EXPECT_TRUE(OutLineGameManager::getLvStatus(5, *stars->GetLineGameModel(1)));
}

TEST_F(Net, StarsWonOnTheWayReachTheServerAndThoseWonMeanwhileStay)
{
    SignIn();
    const Ref<OutLineGameManager> stars = Stars();
    stars->SetLocalGameModel(1, 3, 2);
    server.GetTroubles().Add(
        { .kind = server::Trouble::Kind::Late, .message = REQUEST_FREE_GAME_STATUS_C2S, .times = 1, .seconds = 2 });
    stars->UploadingGameModel();
    Pass(1);
    stars->SetLocalGameModel(1, 4, 1);
    Pass(2);
    EXPECT_EQ(stars->GetStar(3, 1), 2);
    EXPECT_EQ(stars->GetStar(4, 1), 1);
    EXPECT_THAT(stars->GetLineGameModel(1)->needUpdGameLevel, testing::ElementsAre(4));

    stars->UploadingGameModel();
    Pass(1);
    EXPECT_FALSE(stars->GetLineGameModel(1)->isNeedRequest);
    EXPECT_EQ(stars->GetStar(4, 1), 1);
}

TEST_F(Net, TheServersClockGoesOnWhateverTheDevicesSays)
{
    ServerTimeManager::RequestServerTime();
    Pass(0.1);
    Pass(90);
    EXPECT_NEAR(double(ServerTimeManager::GetServerTimestamp()), 1'767'000'000 + now, 1.1);
}

TEST_F(Net, PicturesGetAPublicAddressEachAndLogsKeepTheirName)
{
    OSSUtils::store = { .accessKeyId = "app", .accessKeySecret = "net" };
    std::vector<std::string> addresses;
    OSSUtils::UploadFilesToOSS(
        { "one", std::nullopt, "two" }, UploadFileType::Feedback, [&](const auto& all) { addresses = all; });
    Pass(0.1);
    ASSERT_EQ(addresses.size(), 2);
    std::string body;
    const std::string before = "http://127.0.0.1:1" + addresses[1].substr(addresses[1].find("/tivora_app"));
    transport->Ask(
        { .url = OSSUtils::AddressNow(before) }, [&](const Transport::Answer& answer) { body = answer.body; });
    Pass(0.1);
    EXPECT_EQ(body, "two");

    ASSERT_TRUE(WriteFile(folder + "/2020-1-1.txt", "log"));
    std::string address;
    OSSUtils::UploadLogErrorToOSS(folder + "/2020-1-1.txt", [&](const std::string& there) { address = there; });
    Pass(0.1);
    EXPECT_TRUE(address.ends_with("/tivora_app/error_log/2020-1-1.txt")) << address;

    Reach(false);
    addresses = { "before" };
    OSSUtils::UploadFilesToOSS({ "three" }, UploadFileType::Feedback, [&](const auto& all) { addresses = all; });
    Pass(0.1);
    EXPECT_TRUE(addresses.empty());
}
