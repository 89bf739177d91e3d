#include "net/MessageProcessor.h"
#include "net/MessagesInLua.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "server/Facts.h"
#include "stage/Driver.h"
#include "tools/drive/App.h"
#include "utils/Json.h"
#include "utils/Session.h"

// Words that spare a script what a child must have done before.

// ask("REQUEST_USER_INFO_C2S").otherInfo.gold: asks the server as the child that is signed in
static const google::protobuf::Message* Ask(std::string message, std::optional<Json> body)
{
    static protocol::Msg_S2C answer;
    protocol::Msg_C2S request = MessageOf(message, body.value_or(Json()));
    request.set_token(*Session::token);
    answer = TheServer().Ask(request);
    return BodyOf(answer);
}
static const Driver::Word ask { "ask", Ask };

// age_of(7, 3): for children of how many years level 3 of game 7 is, as the server knows it
static double AgeOf(int game, int level)
{
    const server::Facts::Game* known = server::Facts::OfApp().FindGame(game);
    return known ? known->AgeOf(level) : 0;
}
static const Driver::Word ageOf { "age_of", AgeOf };

static const Driver::Word giveOnServer { "give_on_server",
    [](std::optional<int> coins, std::optional<int> luckyCoins, std::optional<std::vector<int>> items,
        std::optional<int> days) {
        TheServer().Give(*Session::token,
            { coins.value_or(0), luckyCoins.value_or(0), items.value_or(std::vector<int>()), days.value_or(0) });
        MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_INFO_C2S);
    } };

static const Driver::More words { "child", R"(
-- What a child may have already:  give { coins = 100, lucky_coins = 20, items = { 100013 }, days = 3 }
function give(things)
    give_on_server(things.coins, things.lucky_coins, things.items, things.days)
    wait(0.2)
end
)" };
