#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "stage/Driver.h"

// Plays without a board, to see what comes after them.

// begin_play(1, 3, 2): the server learns that level 3 of game 1 has begun, in mode 2. A fourth number is the game that
// follows in the day's task.
static const Driver::Word begin { "begin_play",
    [](int game, int level, int mode, std::optional<int> next) {
        SingleGameManager& manager = SingleGameManager::Instance();
        manager.gameId = game;
        manager.level = level;
        manager.gameMode = protocol::GameMode(mode);
        manager.gameRecordId = 0;
        manager.taskItems.clear();
        for (const int one : { game, next.value_or(0) })
            if (one)
                manager.taskItems.emplace_back().set_gameid(one);
        for (size_t i = 0; i < manager.taskItems.size(); ++i)
            manager.taskItems[i].set_recordid(int64_t(i) + 1);
        manager.taskRecordId = 1;
        protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_START_GAME_C2S);
        protocol::RequestStartGame_C2S& start = *msg.mutable_requeststartgame();
        start.set_gameid(game);
        start.set_gamemode(manager.gameMode);
        start.set_gamelevel(level);
        start.set_isteach(false);
        const auto answered = [&manager](const protocol::Msg_S2C& answer) {
            manager.gameRecordId = answer.requeststartgame().gamerecordid();
        };
        MessageProcessor::Await(&manager, msg, answered, nullptr, { .how = Asking::InTurn });
    } };

// end_play(2): it ends with two stars; with none it was lost. end_play(3, true): it was the tutorial of a task's game.
static void EndPlay(int stars, bool isTeaching)
{
    SingleGameManager& manager = SingleGameManager::Instance();
    const Ref<Object> played = Object::New("Played", PageManager::Instance->currentPage->object);
    manager.gameRootNode = played->Add<SingleGameRootNode>();
    manager.gameRootNode->currentTeachStep = played;
    manager.IsTaskTeaching = manager.isTeaching = isTeaching;
    manager.settleData = { .gameId = manager.gameId,
        .playTime = 42,
        .gameLv = manager.level,
        .starNum = stars,
        .isRight = stars > 0,
        .isTeaching = isTeaching,
        .gameMode = manager.gameMode };
    NodeManager::OpenNode("GameSettleNode");
}
static const Driver::Word end { "end_play", EndPlay };
