#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include <nlohmann/json.hpp>

using google::protobuf::EnumValueDescriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;
using Json = nlohmann::ordered_json;

namespace {

enum class Secrets { Shown, Masked };

// What lets someone in or tells who it is.
bool IsSecret(const std::string& field)
{
    static constexpr std::string_view names[] = { "token", "md5Password", "code", "tokenCode", "phoneNum", "phone",
        "openId", "unionId", "machineCode", "contactInfo", "params" };
    return std::ranges::find(names, field) != std::end(names);
}

Json FromMessage(const Message& message, Secrets secrets);

// One value of a field; `index` counts in a list and is -1 elsewhere.
Json FromValue(const Message& message, const FieldDescriptor* field, int index, Secrets secrets)
{
    const Reflection& of = *message.GetReflection();
    const bool isOne = index < 0;
    switch (field->cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32:
        return isOne ? of.GetInt32(message, field) : of.GetRepeatedInt32(message, field, index);
    case FieldDescriptor::CPPTYPE_INT64:
        return isOne ? of.GetInt64(message, field) : of.GetRepeatedInt64(message, field, index);
    case FieldDescriptor::CPPTYPE_BOOL:
        return isOne ? of.GetBool(message, field) : of.GetRepeatedBool(message, field, index);
    case FieldDescriptor::CPPTYPE_FLOAT:
        return isOne ? of.GetFloat(message, field) : of.GetRepeatedFloat(message, field, index);
    case FieldDescriptor::CPPTYPE_ENUM:
        return (isOne ? of.GetEnum(message, field) : of.GetRepeatedEnum(message, field, index))->name();
    case FieldDescriptor::CPPTYPE_STRING:
        if (secrets == Secrets::Masked && IsSecret(field->name()))
            return "***";
        return isOne ? of.GetString(message, field) : of.GetRepeatedString(message, field, index);
    case FieldDescriptor::CPPTYPE_MESSAGE:
        return FromMessage(
            isOne ? of.GetMessage(message, field) : of.GetRepeatedMessage(message, field, index), secrets);
    default:
        return {};
    }
}

// The server may have codes that the enumeration lacks, and 0 stands for a request without an answer.
bool IsErrorCode(const FieldDescriptor* field)
{
    return field && field->enum_type() == protocol::ErrorCode_descriptor();
}

Json FromMessage(const Message& message, Secrets secrets)
{
    std::vector<const FieldDescriptor*> present;
    message.GetReflection()->ListFields(message, &present);
    Json json = Json::object();
    for (const FieldDescriptor* field : present) {
        Json& value = json[field->name()];
        if (!field->is_repeated())
            value = FromValue(message, field, -1, secrets);
        for (int i = 0; field->is_repeated() && i < message.GetReflection()->FieldSize(message, field); ++i)
            value.push_back(FromValue(message, field, i, secrets));
    }
    const google::protobuf::UnknownFieldSet& unknown = message.GetReflection()->GetUnknownFields(message);
    for (int i = 0; i < unknown.field_count(); ++i)
        if (const auto* field = message.GetDescriptor()->FindFieldByNumber(unknown.field(i).number());
            IsErrorCode(field) && unknown.field(i).type() == google::protobuf::UnknownField::TYPE_VARINT)
            json[field->name()] = int(unknown.field(i).varint());
    return json;
}

std::string Text(const Json& json) { return json.dump(-1, ' ', false, Json::error_handler_t::replace); }

void Fill(Message& message, const Json& json);

const EnumValueDescriptor* Member(const FieldDescriptor* field, const Json& json)
{
    const EnumValueDescriptor* member = json.is_string() ? field->enum_type()->FindValueByName(json.get<std::string>())
                                                         : field->enum_type()->FindValueByNumber(json.get<int>());
    if (!member)
        throw std::runtime_error(field->enum_type()->name() + " has no " + json.dump());
    return member;
}

void Add(Message& message, const FieldDescriptor* field, const Json& json)
{
    const Reflection& of = *message.GetReflection();
    const bool isList = field->is_repeated();
    switch (field->cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32:
        return isList ? of.AddInt32(&message, field, json.get<int>()) : of.SetInt32(&message, field, json.get<int>());
    case FieldDescriptor::CPPTYPE_INT64:
        return isList ? of.AddInt64(&message, field, json.get<int64_t>())
                      : of.SetInt64(&message, field, json.get<int64_t>());
    case FieldDescriptor::CPPTYPE_BOOL:
        return isList ? of.AddBool(&message, field, json.get<bool>()) : of.SetBool(&message, field, json.get<bool>());
    case FieldDescriptor::CPPTYPE_FLOAT:
        return isList ? of.AddFloat(&message, field, json.get<float>())
                      : of.SetFloat(&message, field, json.get<float>());
    case FieldDescriptor::CPPTYPE_ENUM:
        if (IsErrorCode(field) && json.is_number() && !protocol::ErrorCode_IsValid(json.get<int>()))
            return of.MutableUnknownFields(&message)->AddVarint(field->number(), uint64_t(json.get<int>()));
        return isList ? of.AddEnum(&message, field, Member(field, json))
                      : of.SetEnum(&message, field, Member(field, json));
    case FieldDescriptor::CPPTYPE_STRING:
        return isList ? of.AddString(&message, field, json.get<std::string>())
                      : of.SetString(&message, field, json.get<std::string>());
    case FieldDescriptor::CPPTYPE_MESSAGE:
        return Fill(isList ? *of.AddMessage(&message, field) : *of.MutableMessage(&message, field), json);
    default:
        return;
    }
}

void Fill(Message& message, const Json& json)
{
    for (const auto& [name, value] : json.get_ref<const Json::object_t&>()) {
        const FieldDescriptor* field = message.GetDescriptor()->FindFieldByName(name);
        if (!field)
            throw std::runtime_error(message.GetDescriptor()->name() + " has no field " + name);
        if (!field->is_repeated()) {
            Add(message, field, value);
            continue;
        }
        if (!value.empty()) // "{}" may be an empty list, too.
            for (const Json& element : value.get_ref<const Json::array_t&>())
                Add(message, field, element);
    }
}

} // namespace

std::string ToJson(const Message& message) { return Text(FromMessage(message, Secrets::Shown)); }

std::string ToLog(const Message& message) { return Text(FromMessage(message, Secrets::Masked)); }

Result<void> FromJson(const std::string& json, Message& message)
{
    try {
        Fill(message, Json::parse(json));
        return {};
    } catch (const std::exception& error) {
        return Error { error.what() };
    }
}
