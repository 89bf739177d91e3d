/*
 * Runs the server inside the caller's process and keeps whatever it has to say in one list of
 * deliveries, each due at a time on the caller's clock. Web requests and envelopes are worked out
 * at once; their answers wait until Update hands over those that are due. Pushes from the core and
 * answers of the line go the same way, and only while there is a connection. A restart replaces
 * the core but keeps the list, turning web answers still under way into failures.
 */
#include "server/DirectServer.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/protocol/messages.pb.h"
#include "server/Core.h"
#include "server/Line.h"

namespace server {

namespace {

struct Delivery {
    int64_t time;
    std::function<void()> deliver;
    std::function<void()> fail {}; // What becomes of an answer when the server ends first.
    bool isEnvelope = false;       // Goes down with the connection.
};

}

struct DirectServer::Parts {
    Parts(ServerOptions given, Clock givenClock, Random givenRandom)
        : options(std::move(given))
        , clock(std::move(givenClock))
        , random(std::move(givenRandom))
        , troubles(random)
    {
        Start();
    }

    void Start()
    {
        core.reset(); // Only one at a time may have the files open.
        // Assigning alone would build the new core while the old one still exists.
        core = std::make_unique<Core>(
            options, clock, random, troubles, [this](const std::vector<server::Push>& pushes) { Tell(pushes); });
        core->rules.socketHost = "127.0.0.1:1";
    }

    void Tell(const std::vector<server::Push>& pushes)
    {
        // Without a connection a push is dropped, not kept for the next one.
        for (const server::Push& push : pushes)
            if (line && line->IsFor(push))
                Deliver(push.envelope);
    }

    void Deliver(const std::string& envelope)
    {
        // Due at once, yet handed over only by an Update, so the receiver is never called from
        // within Send. The receiver is looked up at delivery, not now.
        later.push_back({ .time = clock(), .deliver = [=, this] { received(envelope); }, .isEnvelope = true });
    }

    void Close()
    {
        std::erase_if(later, [](const Delivery& delivery) { return delivery.isEnvelope; });
        line.reset();
        // Taken out, so that closing twice tells it once. It is no envelope and therefore outlives
        // the erasing above.
        if (const auto tell = std::exchange(closed, nullptr))
            later.push_back({ .time = clock(), .deliver = tell });
    }

    ServerOptions options;
    const Clock clock;
    const Random random;
    Troubles troubles;
    // Built from the four members above it, so it has to be declared after them.
    std::unique_ptr<Core> core;
    std::vector<Delivery> later;
    std::unique_ptr<Line> line;
    Received received;
    std::function<void()> closed;
};

DirectServer::DirectServer(ServerOptions options, Clock clock, std::function<uint64_t()> random)
    : parts(std::make_unique<Parts>(std::move(options), std::move(clock), std::move(random)))
{
}

DirectServer::~DirectServer() = default;

void DirectServer::Ask(const WebRequest& request, double patience, Answered answered)
{
    using Kind = Trouble::Kind;
    WebAnswer answer = parts->core->pages.Answer(request);
    // Nobody streams a file here: all that is left of it joins the body.
    answer.body += std::exchange(answer.file, {}).Next(SIZE_MAX);
    const std::optional<Trouble> trouble = std::exchange(answer.trouble, {});
    double seconds = trouble && trouble->kind == Kind::Late ? trouble->seconds : 0;
    if (trouble && trouble->kind == Kind::Garbage)
        std::ranges::reverse(answer.body);
    if (trouble && trouble->kind == Kind::CutAnswer)
        answer = { .status = 0 };
    // With a patience of 10, an answer late by 3 seconds comes after 3, and one late by 12 becomes
    // status 0 after 10. Lost ones use up the whole patience, too, while a cut answer fails
    // without delay.
    if (seconds > patience || (trouble && (trouble->kind == Kind::LostRequest || trouble->kind == Kind::LostAnswer))) {
        answer = { .status = 0 };
        seconds = patience;
    }
    parts->later.push_back({ .time = parts->clock() + static_cast<int64_t>(seconds * 1000),
        .deliver = [=] { answered(answer); },
        .fail = [=] { answered({ .status = 0 }); } });
}

protocol::Msg_S2C DirectServer::Ask(const protocol::Msg_C2S& request)
{
    return parts->core->desk.Ask(request).envelope.value_or(protocol::Msg_S2C());
}

void DirectServer::Give(const std::string& token, const Windfall& windfall)
{
    // The work may hold references, because Do returns only when it is done.
    parts->core->desk.Do([&] { parts->core->rules.Give(token, parts->clock(), windfall); });
}

void DirectServer::Connect(Received received, std::function<void()> closed)
{
    parts->line = std::make_unique<Line>();
    parts->received = std::move(received);
    parts->closed = std::move(closed);
}

void DirectServer::Send(const std::string& envelope)
{
    if (!parts->line)
        return;
    const Line::Said said = parts->line->Answer(envelope, parts->core->desk, parts->troubles);
    parts->Tell(said.pushes);
    for (const std::string& answer : said.envelopes)
        parts->Deliver(answer);
    if (said.isOver)
        parts->Close();
}

void DirectServer::CloseConnection() { parts->Close(); }

void DirectServer::Update()
{
    std::vector<Delivery>& later = parts->later;
    // Moves what is due behind what is not, both in their old order. It leaves the list before
    // anything is called, since a callback may add to the list.
    const auto due = std::stable_partition(
        later.begin(), later.end(), [now = parts->clock()](const Delivery& delivery) { return delivery.time > now; });
    // What is delivered may ask again; that is for the next frame.
    std::vector<Delivery> delivered(std::make_move_iterator(due), std::make_move_iterator(later.end()));
    later.erase(due, later.end());
    // Stable, so deliveries of the same millisecond keep the order in which they were queued.
    std::ranges::stable_sort(delivered, {}, &Delivery::time);
    for (const Delivery& delivery : delivered)
        delivery.deliver();
}

void DirectServer::Restart(const std::function<void(Facts&)>& change)
{
    if (change)
        change(parts->options.facts);
    // The failure becomes the delivery itself, due now, and has no failure of its own: another
    // restart before the next Update leaves it as it is.
    for (Delivery& delivery : parts->later)
        if (delivery.fail)
            delivery = { .time = parts->clock(), .deliver = std::exchange(delivery.fail, nullptr) };
    // After the loop, so the failures are queued before the news that the connection is closed.
    parts->Close();
    parts->Start();
}

Troubles& DirectServer::GetTroubles() { return parts->troubles; }

void DirectServer::Push(int64_t user, const protocol::Msg_S2C& envelope)
{
    parts->Tell({ { user, "", ProtobufSerilizer::Serialize(envelope).value_or("") } });
}

void DirectServer::Hear(const std::string& speech, const std::string& errorCode)
{
    parts->core->speech.Set(speech, errorCode);
}

}
