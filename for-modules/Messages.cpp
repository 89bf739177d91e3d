#include "net/protocol/Messages.h"
#include "for-modules/LuaValue.h"
#include "net/MessageProcessor.h"
#include "net/MessagesInLua.h"
#include "net/OfflineQueue.h"
#include "net/protocol/ProtobufByteBuffer.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Object.h"
#include "stage/Scene.h"
#include "utils/Json.h"
#include "utils/LogUtils.h"
#include "utils/MessageDispatcher.h"
#include <ranges>

// ---- To the server ----

// A message without a content by its name, or the whole envelope:
//     MessageProcessor.SendHttpMessage({ protoId = "REQUEST_USER_REPORT_C2S", requestUserReport = { days = 2 } })
// Who waits for the answer calls MessageProcessor.Ask.
static protocol::Msg_C2S Envelope(const Json& message)
{
    if (message.IsText())
        return MessageOf(message.Text(), {});
    protocol::Msg_C2S envelope;
    if (const Result<void> read = FromJson(message.Write(), envelope); !read)
        throw std::invalid_argument(read.error().text);
    return envelope;
}

static void Hand(std::optional<protocol::Msg_S2C> answer)
{
    answer ? MessageProcessor::AnalysisMessage(*answer) : LogUtils::LogError("there is no answer to hand on", true);
}

static const HotModule::Word requests[] = {
    { "MessageProcessor.SendHttpMessage",
        [](Json message, std::optional<bool> isPrevent, std::optional<float> delay) {
            MessageProcessor::SendHttpMessage(Envelope(message), isPrevent.value_or(false), delay.value_or(0.5f));
        } },
    { "MessageProcessor.SendMessage",
        [](Json message, std::optional<bool> isPrevent, std::optional<float> delay) {
            MessageProcessor::SendMessage(Envelope(message), isPrevent.value_or(false), delay.value_or(0.5f));
        } },
    // What is done with each of these answers; the message itself tells which it is.
    { "MessageProcessor.AnalysisMessage", Hand },
    { "MessageProcessor.CommonResult", Hand },
    { "MessageProcessor.RequestSocketHost", Hand },
    { "ProtobufSerilizer.Serialize",
        [](LuaValue message) -> std::optional<std::string> { // the client's and the server's
            try {
                const Json content = message.As<Json>();
                protocol::Msg_S2C answer;
                if (content.IsObject() && FromJson(content.Write(), answer)
                    && protocol::ProtoId_Name(answer.protoid()).ends_with("_S2C"))
                    return ProtobufSerilizer::Serialize(answer);
                return ProtobufSerilizer::Serialize(Envelope(content));
            } catch (const std::exception& error) {
                LogUtils::Log(std::string("序列化失败: ") + error.what());
                return {};
            }
        } },
    { "ProtobufSerilizer.DeSerialize",
        [](std::optional<std::string> bytes) -> const google::protobuf::Message* {
            if (!bytes) {
                LogUtils::Log("反序列化失败: there are no bytes");
                return nullptr;
            }
            protocol::Msg_C2S first; // Whose it is, its id tells, which comes first.
            if (!first.ParsePartialFromString(*bytes) && !first.has_protoid())
                return nullptr;
            static std::optional<protocol::Msg_S2C> answer;
            static std::optional<protocol::Msg_C2S> request;
            if (protocol::ProtoId_Name(first.protoid()).ends_with("_C2S")) {
                request = ProtobufSerilizer::DeSerialize<protocol::Msg_C2S>(*bytes);
                return request ? &*request : nullptr;
            }
            answer = ProtobufSerilizer::DeSerialize<protocol::Msg_S2C>(*bytes);
            return answer ? &*answer : nullptr;
        } },
    { "OfflineManager.DeleteFile", [](std::string name) { OfflineQueue::Current().Delete(name); } },
    // Under which the preferences have the names of what waits. Whoever puts a file there adds its name; SetMsg2File
    // does both.
    { "OfflineManager.OfflineDataKey", [] { return OfflineQueue::Current().Key(); } },
    { "OfflineManager.SaveOfflineDataKey", [](std::string name) { OfflineQueue::Current().AddName(name); } },
};

// ---- Bytes ----
// local buffer = ProtobufByteBuffer.Allocate(16)       ProtobufByteBuffer.WriteInt(buffer, 5)

using Buffer = Held<ProtobufByteBuffer>;
template <auto method> struct Of;
template <class R, class... A, R (ProtobufByteBuffer::*method)(A...)> struct Of<method> {
    static R Call(Buffer buffer, A... arguments) { return ((*buffer).*method)(arguments...); }
};
template <class R, class... A, R (ProtobufByteBuffer::*method)(A...) const> struct Of<method> {
    static std::decay_t<R> Call(Buffer buffer, A... arguments) { return ((*buffer).*method)(arguments...); }
};

#define ON_BUFFER(name) { "ProtobufByteBuffer." #name, Of<&ProtobufByteBuffer::name>::Call },
static const HotModule::Word buffers[] = { { "ProtobufByteBuffer.Allocate", // so many bytes, or these
                                               [](Json what) {
                                                   return Buffer(what.IsText()
                                                           ? ProtobufByteBuffer::Allocate(what.Text())
                                                           : ProtobufByteBuffer::Allocate(std::stoi(what.Text())));
                                               } },
    { "ProtobufByteBuffer.GetFromPool",
        [](int capacity) { return Buffer(ProtobufByteBuffer::GetFromPool(capacity)); } },
    { "ProtobufByteBuffer.Copy",
        [](Buffer buffer, std::optional<int> startIndex) { return Buffer(buffer->Copy(startIndex.value_or(0))); } },
    { "ProtobufByteBuffer.Write", [](Buffer buffer, Buffer other) { buffer->Write(*other); } },
    { "ProtobufByteBuffer.WriteBytes", // all of them, the first so many, or those from one place up to another
        [](Buffer buffer, std::string bytes, std::optional<int> first, std::optional<int> end) {
            const int length = int(bytes.size());
            buffer->WriteBytes(bytes, end ? first.value_or(0) : 0, end ? *end : first.value_or(length));
        } },
    { "ProtobufByteBuffer.ReadBytes",
        [](Buffer buffer, int length) {
            return buffer->ReadUTF8String(length); // They are taken as they are.
        } },
    { "ProtobufByteBuffer.ReadUTF8String", [](Buffer buffer, int length) { return buffer->ReadUTF8String(length); } },
    { "ProtobufByteBuffer.ReadUTF8String", // behind its own length: ReadUTF8String(buffer, "SHORT")
        [](Buffer buffer, ProtobufByteBuffer::LengthType type) { return buffer->ReadUTF8String(type); } },
    ST_EACH(ON_BUFFER, Dispose, Clear, WriteByte, WriteShort, WriteUshort, WriteChar, WriteInt, WriteUint, WriteFloat,
        WriteLong, WriteUlong, WriteDouble, WriteBoolean, WriteValue, WriteUTF8String, ReadByte, ReadByteToInt,
        ReadShort, ReadUshort, ReadChar, ReadInt, ReadUint, ReadFloat, ReadLong, ReadUlong, ReadDouble, ReadBoolean,
        Read, ReadValue, GetByte, GetShort, GetInt, GetLong, GetFloat, GetDouble, Get, GetBytes, ToArray, ReadableBytes,
        GetCapacity, ReaderIndex, WriterIndex, SetReaderIndex, SetWriterIndex, MarkReaderIndex, MarkWriterIndex,
        ResetReaderIndex, ResetWriterIndex, DiscardReadBytes) };
#undef ON_BUFFER

// ---- What screens tell each other by name ----
// MessageDispatcher.AddListener2(self.instance.object, "PriceChanged", function(name, price) … end)
// MessageDispatcher.RemoveListener2(self.instance.object, "PriceChanged")              all of the object's
// MessageDispatcher.RemoveListener2(self.instance.object, "PriceChanged", handler)     only this one
//
// Without an object it is the whole run's: MessageDispatcher.AddListener0("Rained", function() … end)

namespace {
template <class... News> class Hearer : public Component {
public:
    void OnNews(const News&... news) { heard(news...); }
    std::string name;
    std::function<void(News...)> heard;
    LuaValue same;

    static void Add(Ref<Object> owner, std::string name, LuaHandler<void(News...)> handler)
    {
        const Ref<Hearer> hearer = owner->Add<Hearer>();
        hearer->name = name;
        hearer->heard = std::move(handler.call);
        hearer->same = std::move(handler.same);
        MessageDispatcher::AddListener<&Hearer::OnNews>(name, hearer.Get());
    }
    static void Remove(Ref<Object> owner, std::string name, std::optional<LuaValue> handler)
    {
        const auto hearers = owner->FindAll<Hearer>();
        for (const Ref<Hearer>& hearer : hearers | std::views::reverse) {
            if (hearer->name != name || (handler && !(hearer->same == *handler)))
                continue;
            hearer->Destroy();
            if (handler)
                return;
        }
    }
    static void AddForAll(std::string name, LuaHandler<void(News...)> handler)
    {
        Add(Scene::Root(), std::move(name), std::move(handler));
    }
    static void RemoveForAll(std::string name, std::optional<LuaValue> handler)
    {
        Remove(Scene::Root(), std::move(name), std::move(handler));
    }
};
using Hearer0 = Hearer<>;
using Hearer1 = Hearer<TransArg>;
using Hearer2 = Hearer<TransArg, TransArg>;
using Hearer3 = Hearer<TransArg, TransArg, TransArg>;
using Hearer4 = Hearer<TransArg, TransArg, TransArg, TransArg>;
using ChannelHearer = Hearer<KeyValuesUpdate>;
COMPONENT(Hearer0, Component)
COMPONENT(Hearer1, Component)
COMPONENT(Hearer2, Component)
COMPONENT(Hearer3, Component)
COMPONENT(Hearer4, Component)
COMPONENT(ChannelHearer, Component)
}

namespace {
struct ChannelNews {
    FIELDS(Key)
    STATE(Values)
    int Key = 0;
    LuaValue Values;
};
}

static void AddToChannel(Ref<Object> owner, std::string receiver, LuaHandler<void(int, LuaValue)> handler)
{
    const auto heard = [call = handler.call](const KeyValuesUpdate& news) {
        const auto* value = std::any_cast<LuaValue>(&news.Values);
        call(news.Key, value ? *value : LuaValue());
    };
    ChannelHearer::Add(owner, receiver, { heard, handler.same });
}

#define LISTENER(NUMBER)                                                                                               \
    { "MessageDispatcher.AddListener" #NUMBER, Hearer##NUMBER::Add },                                                  \
        { "MessageDispatcher.AddListener" #NUMBER, Hearer##NUMBER::AddForAll },                                        \
        { "MessageDispatcher.RemoveListener" #NUMBER, Hearer##NUMBER::Remove },                                        \
        { "MessageDispatcher.RemoveListener" #NUMBER, Hearer##NUMBER::RemoveForAll },

using News = std::optional<TransArg>;
static const HotModule::Word news[] = {
    { "MessageDispatcher.AddListener", Hearer1::Add },
    ST_EACH(LISTENER, 0, 1, 2, 3, 4) { "MessageDispatcher.Broadcast",
        [](std::string name, News a, News b, News c, News d, LuaValue more) { // Nobody hears more than four.
            const auto of = [](const News& one) { return one.value_or(TransArg()); };
            if (more.kept)
                return;
            if (d)
                MessageDispatcher::Broadcast(name, of(a), of(b), of(c), *d);
            else if (c)
                MessageDispatcher::Broadcast(name, of(a), of(b), *c);
            else if (b)
                MessageDispatcher::Broadcast(name, of(a), *b);
            else if (a)
                MessageDispatcher::Broadcast(name, *a);
            else
                MessageDispatcher::Broadcast(name);
        } },
    { "MessageDispatcher.AddListenerWithChannel", AddToChannel },
    { "MessageDispatcher.AddListenerWithChannel",
        [](std::string receiver, LuaHandler<void(int, LuaValue)> handler) {
            AddToChannel(Scene::Root(), receiver, handler);
        } },
    { "MessageDispatcher.RemoveChannelListener", ChannelHearer::Remove },
    { "MessageDispatcher.RemoveChannelListener", ChannelHearer::RemoveForAll },
    { "MessageDispatcher.SendWithChannel",
        [](std::string receiver, int key, std::optional<LuaValue> value) {
            MessageDispatcher::SendWithChannel(receiver, key, std::any(value.value_or(LuaValue())));
        } },
    { "MessageDispatcher.SendWithChannel", // { Key = 6, Values = "new" }
        [](std::string receiver, ChannelNews news) {
            MessageDispatcher::SendWithChannel(receiver, news.Key, std::any(news.Values));
        } },
};
