#include "framework/NodeManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "server/Facts.h"
#include "stage/Driver.h"
#include "tools/drive/App.h"
#include "utils/Json.h"
#include "utils/Session.h"

// Words that spare a script the way: to a screen, and to what a child must have done before.

// open_node("SigninNode"): opened as by a button of the home page; open_node("ShareNode", true): over the current one
static Ref<Node> OpenNode(std::string name, bool isFloat)
{
    return isFloat ? NodeManager::OpenFloatNode(name) : NodeManager::OpenNode(name);
}
static const Driver::Word openNode { "open_node", OpenNode };

// ---- The server's side ----

static std::string InLua(const Json& value)
{
    std::string text = "{";
    for (const Json& row : value.Rows())
        text += InLua(row) + ",";
    for (const Json::Property& property : value.IsObject() ? value.Properties() : Json::Object())
        text += "[" + Json(property.name).Write() + "]=" + InLua(property.value) + ",";
    return value.IsArray() || value.IsObject() ? text + "}" : value.IsNull() ? "nil" : value.Write();
}

static const Driver::Word askServer { "ask_server",
    [](std::string message, std::optional<std::string> body) {
        protocol::Msg_C2S request;
        const int id = IdOf(message);
        if (!id)
            throw std::invalid_argument("there is no message " + message);
        request.set_token(*Session::token);
        google::protobuf::Message* content = AddBody(request, id);
        if (const auto read = content ? FromJson(body.value_or("{}"), *content) : Result<void>(); !read)
            throw std::invalid_argument(read.error().text);
        const protocol::Msg_S2C answer = TheServer().Ask(request);
        const google::protobuf::Message* said = BodyOf(answer);
        return "return " + (said ? InLua(*Json::Parse(ToJson(*said))) : std::string("{}"));
    } };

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
-- Asks the server as the child that is signed in:  ask("REQUEST_USER_INFO_C2S").otherInfo.gold
function ask(message, body) return load(ask_server(message, body))() end

-- What a child may have already:  give { coins = 100, lucky_coins = 20, items = { 100013 }, days = 3 }
function give(things)
    give_on_server(things.coins, things.lucky_coins, things.items, things.days)
    wait(0.2)
end
)" };
