#include "net/MessagesInLua.h"
#include "net/MessageProcessor.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "utils/Json.h"
#include <cxxabi.h>

// A message is the table that its JSON is: answer.otherInfo.gold, { actions = { { type = 4 } } }

static void Fill(google::protobuf::Message& message, const Json& content)
{
    const std::string text = content.IsNull() ? "{}" : content.IsText() ? content.Text() : content.Write();
    if (const Result<void> read = FromJson(text, message); !read)
        throw std::invalid_argument(read.error().text);
}

static const google::protobuf::EnumDescriptor* EnumOf(const std::type_info& enumeration)
{
    int status = 0;
    const std::unique_ptr<char, decltype(&free)> name(
        abi::__cxa_demangle(enumeration.name(), nullptr, nullptr, &status), free);
    const std::string_view whole = name ? name.get() : "";
    constexpr std::string_view space = "protocol::";
    if (!whole.starts_with(space))
        return nullptr;
    return protocol::Msg_C2S::descriptor()->file()->FindEnumTypeByName(std::string(whole.substr(space.size())));
}

static const bool isFilled = [] {
    messageForm = {
        .toLua = [](lua_State* lua,
                     const google::protobuf::Message& message) { ToLua(lua, *Json::Parse(ToJson(message))); },
        .fromLua = [](lua_State* lua, int at,
                       google::protobuf::Message& message) { Fill(message, FromLua<Json>(lua, at)); },
        .name =
            [](const std::type_info& enumeration, int64_t value) {
                const auto* known = EnumOf(enumeration);
                const auto* member = known ? known->FindValueByNumber(int(value)) : nullptr;
                return member ? member->name() : std::string();
            },
        .value = [](const std::type_info& enumeration, const std::string& name) -> std::optional<int> {
            const auto* known = EnumOf(enumeration);
            if (!known)
                return {};
            const bool isNumber = name.find_first_not_of("-0123456789") == name.npos;
            const auto* member =
                isNumber ? known->FindValueByNumber(std::atoi(name.c_str())) : known->FindValueByName(name);
            if (!member) // A message with it would end the app.
                throw std::invalid_argument(known->name() + " has no " + name);
            return member->number();
        },
    };
    return true;
}();

protocol::Msg_C2S MessageOf(const std::string& name, const Json& body)
{
    const int id = IdOf(name);
    if (!id)
        throw std::invalid_argument("there is no message " + name);
    protocol::Msg_C2S request;
    if (google::protobuf::Message* content = AddBody(request, id))
        Fill(*content, body);
    return request;
}

// MessageProcessor.Ask(self.instance, "REQUEST_USER_INFO_C2S", {}, function(answer) … end): hears the answer while the
// first one lives. Without a function it is a report, which goes on its way.
using Answered = std::function<void(const google::protobuf::Message*)>;
static void Ask(Ref<Thing> owner, std::string message, std::optional<Json> body, std::optional<Answered> answered,
    std::function<void()> lost)
{
    const protocol::Msg_C2S request = MessageOf(message, body.value_or(Json()));
    if (!answered)
        return MessageProcessor::SendHttpMessage(request);
    MessageProcessor::Await(
        owner, request, [answered](const protocol::Msg_S2C& answer) { (*answered)(BodyOf(answer)); }, lost);
}

// Hears what the server says unasked, too, while the object lives; or without one, before all objects.
static void Listen(Ref<Object> object, protocol::ProtoId message, Answered heard)
{
    MessageEventPoolManager::AddMessageListener(
        object, message, [heard](const protocol::Msg_S2C& message) { heard(BodyOf(message)); });
}
static void ListenAlone(protocol::ProtoId message, Answered heard)
{
    MessageEventPoolManager::AddMessageListener(
        message, [heard](const protocol::Msg_S2C& message) { heard(BodyOf(message)); });
}

static const HotModule::Word words[] = {
    { "MessageProcessor.Ask", Ask },
    { "MessageEventPoolManager.AddMessageListener", Listen },
    { "MessageEventPoolManager.AddMessageListener", ListenAlone },
};
