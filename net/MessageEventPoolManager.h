#pragma once
#include "stage/Object.h"

namespace protocol {
class Msg_S2C;
enum ProtoId : int;
}

// Who hears what nobody has asked for. Each message id has one common listener, or else the object that listened to it
// last; when that one ends, the id goes back to the newest older one that still lives. Screens have shorter ways:
// docs/network.md.
struct MessageEventPoolManager {
    using Callback = std::function<void(const protocol::Msg_S2C&)>;

    static void AddMessageListener(protocol::ProtoId protoId, Callback callback); // common; the first one stays
    static void AddMessageListener(Ref<Object> go, protocol::ProtoId protoId, Callback callback);
    static void RemoveCommonListener(protocol::ProtoId protoId);
    static void RemoveTargetListener(Ref<Object> go, protocol::ProtoId protoId);
    static bool RemoveAllListener(Ref<Object> go);
    static void ExecuteTargetListener(const protocol::Msg_S2C& msg);
};
