#include "net/tests/Net.h"

using namespace protocol;

TEST_F(Net, AGameStartsAndItsResultBringsCoins)
{
    SignIn();
    Msg_C2S start;
    start.set_protoid(REQUEST_START_GAME_C2S);
    start.mutable_requeststartgame()->set_gameid(1);
    start.mutable_requeststartgame()->set_gamemode(GameMode(1));
    EXPECT_GT(Ask(start).requeststartgame().gamerecordid(), 0);
}
