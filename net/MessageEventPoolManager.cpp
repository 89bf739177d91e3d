/*
 * Keeps callbacks by message id in two tables, one for common listeners and one for objects, and
 * passes an arrived message to a single one of them. Entries of ended objects stay until a call
 * that goes through their list sweeps them out.
 */
#include "net/MessageEventPoolManager.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include "stage/Script.h"
#include <map>

using protocol::ProtoId;

namespace {
struct Listener {
    Ref<Object> go;
    MessageEventPoolManager::Callback callback;
};
}
static PerRun<std::map<ProtoId, MessageEventPoolManager::Callback>> common;
static PerRun<std::map<ProtoId, std::vector<Listener>>> ofObjects; // the newest last

static void Forget(Ref<Object> go, std::vector<Listener>& listeners)
{
    // Ended objects go along with the one named, whichever that is.
    std::erase_if(listeners, [&](const Listener& listener) { return !listener.go || listener.go == go; });
}

void MessageEventPoolManager::AddMessageListener(ProtoId protoId, Callback callback)
{
    // emplace leaves a callback that is already there; to change it, remove the common listener
    // first.
    if (!common->emplace(protoId, std::move(callback)).second)
        WriteLog(LogKind::Log, "已经添加过这个协议的监听了，  protoId=" + NameOf(protoId));
}

void MessageEventPoolManager::AddMessageListener(Ref<Object> go, ProtoId protoId, Callback callback)
{
    std::vector<Listener>& listeners = (*ofObjects)[protoId];
    // An object has one entry for an id. With A and B listening, a new call for A gives B, A, so A
    // is heard from then on.
    Forget(go, listeners);
    listeners.push_back({ go, std::move(callback) });
}

void MessageEventPoolManager::RemoveCommonListener(ProtoId protoId) { common->erase(protoId); }
void MessageEventPoolManager::RemoveTargetListener(Ref<Object> go, ProtoId protoId)
{
    Forget(go, (*ofObjects)[protoId]);
}

bool MessageEventPoolManager::RemoveAllListener(Ref<Object> go)
{
    bool had = false;
    for (auto& [protoId, listeners] : *ofObjects) {
        const size_t before = listeners.size();
        Forget(go, listeners);
        had |= listeners.size() != before;
    }
    return had;
}

void MessageEventPoolManager::ExecuteTargetListener(const protocol::Msg_S2C& msg)
{
    const ProtoId protoId = msg.protoid();
    if (const auto found = common->find(protoId); found != common->end()) {
        const Callback call = found->second; // It may take itself away.
        return call(msg);
    }
    const auto found = ofObjects->find(protoId);
    if (found == ofObjects->end())
        return;
    std::erase_if(found->second, [](const Listener& listener) { return !listener.go; });
    // A list stays in the map when its last listener goes, and back() on an empty one is
    // undefined.
    if (found->second.empty())
        return;
    // A copy, since the callback may add or remove listeners, which could destroy the stored
    // function while it runs.
    const Callback call = found->second.back().callback;
    call(msg);
}

CALLS(MessageEventPoolManager::RemoveCommonListener, MessageEventPoolManager::RemoveTargetListener,
    MessageEventPoolManager::RemoveAllListener, MessageEventPoolManager::ExecuteTargetListener)
