#include "utils/MessageDispatcher.h"

namespace {
template <class T> T Read(const std::optional<T>& value, std::string_view complaint)
{
    if (!value)
        WriteLog(LogKind::Error, complaint);
    return value.value_or(T());
}
}

int TransArg::IntVal() const { return Read(intVal, "TransValue is not a Int"); }
float TransArg::FloatValue() const { return Read(floatVal, "TransVal is not a Float"); }
double TransArg::DoubleVal() const { return Read(doubleVal, "TransVal is not a Double"); }
std::string TransArg::StringVal() const { return Read(stringVal, "TransVal is not a String"); }
std::any TransArg::ObjVal() const
{
    if (!objVal.has_value())
        WriteLog(LogKind::Error, "TransVal is not a object");
    return objVal;
}

void MessageDispatcher::RemoveChannelAllListener(std::string_view receiverName)
{
    WithListeners(*tables<KeyValuesUpdate>, receiverName, [](auto& listeners) { listeners.Clear(); });
}

void MessageDispatcher::RemoveAllMsgListener()
{
    for (auto& [name, listeners] : *tables<KeyValuesUpdate>)
        listeners.Clear();
}

void MessageDispatcher::SendWithChannel(std::string_view receiverName, const KeyValuesUpdate& kv)
{
    WithListeners(*tables<KeyValuesUpdate>, receiverName, [&](auto& listeners) { listeners(kv); });
}

void MessageDispatcher::SendWithChannel(std::string_view receiverName, int msgName, std::any msgContent)
{
    SendWithChannel(receiverName, { msgName, std::move(msgContent) });
}

std::string MessageGameName::Game::AddPrefix(std::string_view name)
{
    return std::string(GameName) + std::string(name);
}
