#include "net/Transport.h"
#include "net/WebTransport.h"
#include "stage/Scene.h"
#include "stage/Script.h"

void ToLua(lua_State* lua, const Transport::Answer& answer)
{
    if (answer.error == Transport::Answer::withoutNetwork)
        NothingToLua(lua);
    else
        ToLua(lua, Value<Transport::Answer>::type, &answer);
}

static PerRun<std::shared_ptr<Transport>> current; // shared: one that is replaced may still be handing over

namespace {
// Hands over what has arrived, once a frame.
class Network : public Component {
public:
    void Update() override
    {
        const std::shared_ptr<Transport> kept = *current; // An answer may put in another.
        kept->Update();
    }
    double Rests() const override { return (*current)->HasThreads() ? untilWoken : 0; }
};
}
COMPONENT(Network, Component)

static PerRun<Ref<Network>> network;

Transport& Transport::Current()
{
    if (!*current)
        current = std::make_shared<WebTransport>();
    if (!*network)
        network = Object::New("Network", Scene::Root())->Add<Network>();
    return **current;
}

void Transport::Use(std::unique_ptr<Transport> transport)
{
    current = std::shared_ptr<Transport>(std::move(transport));
}
