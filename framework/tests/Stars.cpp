#include "framework/OutLineGameManager.h"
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
    for (const int told : { 2, 3 }) {
        stars->SetTold(1, 5, told);
        EXPECT_EQ(stars->HasNews(), told < 3);
    }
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
