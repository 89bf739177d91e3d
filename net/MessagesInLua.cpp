#include "net/MessagesInLua.h"
#include "net/MessageProcessor.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/lua/Lua.h"
#include "utils/Json.h"
#include <cxxabi.h>

// A message is the table that its JSON is: answer.otherInfo.gold, { actions = { { type = 4 } } }

static void Fill(google::protobuf::Message& message, const Json& content)
{
    const std::string text = content.IsNull() ? "{}" : content.IsText() ? content.Text() : content.Write();
    if (const Result<void> read = FromJson(text, message); !read)
        throw std::invalid_argument(read.error().text);
}

// What an answer leaves at its default is 0, "", false or an empty list. The table itself lacks it, so that the message
// is the same on its way back.
static int Default(lua_State* lua)
{
    using google::protobuf::FieldDescriptor;
    const auto* message = static_cast<const google::protobuf::Descriptor*>(lua_touserdata(lua, lua_upvalueindex(1)));
    const FieldDescriptor* field =
        lua_type(lua, 2) == LUA_TSTRING ? message->FindFieldByName(lua_tostring(lua, 2)) : nullptr;
    if (!field)
        return 0;
    if (field->is_repeated()) {
        lua_newtable(lua);
        MarkList(lua);
        lua_pushvalue(lua, 2);
        lua_pushvalue(lua, -2);
        lua_rawset(lua, 1); // Things can be added to it.
        return 1;
    }
    switch (field->cpp_type()) {
    case FieldDescriptor::CPPTYPE_MESSAGE:
        return 0;
    case FieldDescriptor::CPPTYPE_BOOL:
        ToLua(lua, field->default_value_bool());
        return 1;
    case FieldDescriptor::CPPTYPE_STRING:
        ToLua(lua, field->default_value_string());
        return 1;
    case FieldDescriptor::CPPTYPE_ENUM:
        ToLua(lua, field->default_value_enum()->name());
        return 1;
    default:
        ToLua(lua, 0);
        return 1;
    }
}

static void AddDefaults(lua_State* lua, const google::protobuf::Message& message) // Its table lies at place −1.
{
    const google::protobuf::Reflection& of = *message.GetReflection();
    luaL_checkstack(lua, 10, nullptr);
    if (lua_rawgetp(lua, LUA_REGISTRYINDEX, message.GetDescriptor()) == LUA_TNIL) {
        lua_pop(lua, 1);
        lua_createtable(lua, 0, 1);
        lua_pushlightuserdata(lua, const_cast<google::protobuf::Descriptor*>(message.GetDescriptor()));
        lua_pushcclosure(lua, Default, 1);
        lua_setfield(lua, -2, "__index");
        lua_pushvalue(lua, -1);
        lua_rawsetp(lua, LUA_REGISTRYINDEX, message.GetDescriptor());
    }
    lua_setmetatable(lua, -2);

    std::vector<const google::protobuf::FieldDescriptor*> present;
    of.ListFields(message, &present);
    for (const auto* field : present) {
        if (field->cpp_type() != google::protobuf::FieldDescriptor::CPPTYPE_MESSAGE)
            continue;
        lua_getfield(lua, -1, field->name().c_str());
        if (!field->is_repeated())
            AddDefaults(lua, of.GetMessage(message, field));
        for (int i = 0; field->is_repeated() && i < of.FieldSize(message, field); ++i) {
            lua_rawgeti(lua, -1, i + 1);
            AddDefaults(lua, of.GetRepeatedMessage(message, field, i));
            lua_pop(lua, 1);
        }
        lua_pop(lua, 1);
    }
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
        .toLua =
            [](lua_State* lua, const google::protobuf::Message& message) {
                ToLua(lua, *Json::Parse(ToJson(message)));
                AddDefaults(lua, message);
            },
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
    MessageProcessor::Await(owner, request,
        [answered](const protocol::Msg_S2C& answer) { (*answered)(BodyOf(answer)); }, lost, { .isForAll = true });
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
