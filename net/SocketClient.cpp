#include "net/SocketClient.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OfflineManager.h"
#include "net/Signs.h"
#include "net/protocol/Messages.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/protocol/messages.pb.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "utils/Hashes.h"
#include "utils/LogUtils.h"
#include "utils/MiscUtils.h"
#include "utils/Session.h"
#include <charconv>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

COMPONENT(SocketClient, Component)

constexpr int packageMaxLength = 1024; // bytes of one receive call
constexpr int largestFrame = 16 << 20;
constexpr double heartbeat = 10;    // seconds
constexpr double longestPause = 30; // between two attempts to connect
constexpr double forever = 1e6;     // until something changes

// What the two threads do, one step at a time; without threads each frame takes the steps.
struct SocketClient::Talk {
    using Wire = std::shared_ptr<Transport::Wire>;

    std::mutex lock; // for all down to `changes`
    std::condition_variable changed;
    Transport* transport = nullptr;
    std::string ip;
    int port = 0;
    bool isWanted = false, isPaused = true, isAlive = true;
    bool mayReconnect = true, isTalkative = false, isRenewing = false;
    Wire opening, wire; // the one that is being connected, the one that is
    double openedAt = 0, nextTry = 0;
    int failures = 0;
    std::deque<protocol::Msg_C2S> sendList;
    std::deque<protocol::Msg_S2C> allPackages;
    int changes = 0;

    Wire source; // The receiving thread's own: where the beginning of a frame came from
    std::string beginning;

    std::thread threadSend, threadRecive;

    double Now() const;
    void Tell();        // Call it under the lock.
    void Hang();        // The same
    double SendStep();  // Returns how long nothing is left to do.
    bool ReceiveStep(); // Returns whether there may be more.
    bool TakeFrames();  // false: the stream is out of step
    void Connect(std::unique_lock<std::mutex>& guard);
    void Lose(const Wire& lost);
    void RunSend();
    void RunReceive();
};

double SocketClient::Talk::Now() const
{
    if (!transport->HasThreads())
        return Clock::real;
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void SocketClient::Talk::Tell()
{
    ++changes;
    changed.notify_all();
}

void SocketClient::Talk::Hang()
{
    for (Wire* one : { &opening, &wire })
        if (*one)
            std::exchange(*one, nullptr)->Close();
    Tell();
}

double SocketClient::Talk::SendStep()
{
    std::unique_lock guard(lock);
    if (isPaused || !isWanted)
        return forever;
    if (!wire) {
        if (const double wait = nextTry - Now(); wait > 0)
            return wait;
        Connect(guard);
        return 0;
    }
    if (sendList.empty())
        return forever;

    const int id = sendList.front().protoid();
    const std::string bytes = NetWorkConfigUtils::BuildPackage(sendList.front(), true);
    const Wire mine = wire;
    guard.unlock();
    size_t sent = 0;
    while (sent < bytes.size()) {
        const int count = mine->Send(std::string_view(bytes).substr(sent));
        if (count < 0) {
            Lose(mine); // The whole envelope goes again over the next one.
            return 0;
        }
        sent += size_t(count);
    }
    guard.lock();
    if (wire == mine) // Else the queue may be another one by now.
        sendList.pop_front();
    if (isTalkative)
        WriteLog(LogKind::Log, "发送消息成功：" + NameOf(id));
    return 0;
}

void SocketClient::Talk::Connect(std::unique_lock<std::mutex>& guard)
{
    const Wire mine = opening = transport->MakeWire(ip, port);
    guard.unlock();
    if (isTalkative && isRenewing)
        WriteLog(LogKind::Log, "正在尝试重连");
    const bool isOpen = mine->Connect();
    guard.lock();
    if (opening != mine)
        return; // It was closed meanwhile.
    opening = nullptr;
    if (isOpen) {
        wire = mine;
        openedAt = Now();
        Tell();
        if (isTalkative)
            WriteLog(LogKind::Log, "建立连接成功!");
        return;
    }
    nextTry = Now() + std::min(std::ldexp(1., std::min(failures++, 10)), longestPause);
    isWanted = mayReconnect;
}

void SocketClient::Talk::Lose(const Wire& lost)
{
    const std::lock_guard guard(lock);
    lost->Close();
    if (wire != lost)
        return;
    wire = nullptr;
    // One that held is renewed at once; a server that hangs up each time is not besieged.
    const bool held = Now() - openedAt >= heartbeat;
    failures = held ? 0 : failures;
    nextTry = held ? 0 : Now() + std::min(std::ldexp(1., std::min(failures++, 10)), longestPause);
    isWanted = isRenewing = mayReconnect;
    if (isTalkative && isWanted)
        WriteLog(LogKind::Log, "正在尝试发起重连");
    Tell();
}

bool SocketClient::Talk::ReceiveStep()
{
    Wire mine;
    {
        const std::lock_guard guard(lock);
        mine = isPaused ? nullptr : wire;
    }
    if (!mine)
        return false;
    char bytes[packageMaxLength];
    const int count = mine->Receive(bytes, packageMaxLength);
    if (count == 0)
        return false;
    if (source != mine) {
        source = mine;
        beginning.clear();
    }
    if (count > 0) {
        beginning.append(bytes, size_t(count));
        if (TakeFrames())
            return true;
    }
    Lose(mine);
    return false;
}

bool SocketClient::Talk::TakeFrames()
{
    size_t at = 0;
    while (beginning.size() - at >= 4) {
        uint32_t length = 0;
        for (size_t i = 0; i < 4; ++i)
            length = length << 8 | uint8_t(beginning[at + i]);
        if (length > largestFrame)
            return false;
        if (beginning.size() - at - 4 < length)
            break;
        auto msg = length
            ? ProtobufSerilizer::DeSerialize<protocol::Msg_S2C>(std::string_view(beginning).substr(at + 4, length))
            : std::nullopt;
        at += 4 + length;
        const std::lock_guard guard(lock);
        if (!msg || wire != source)
            continue;
        allPackages.push_back(std::move(*msg));
        Screen::Wake();
    }
    beginning.erase(0, at);
    return true;
}

void SocketClient::Talk::RunSend()
{
    while (true) {
        std::unique_lock guard(lock);
        const int seen = changes;
        if (!isAlive)
            return;
        guard.unlock();
        const double pause = SendStep();
        guard.lock();
        changed.wait_for(guard, std::chrono::duration<double>(pause), [&] { return changes != seen; });
    }
}

void SocketClient::Talk::RunReceive()
{
    while (true) {
        {
            std::unique_lock guard(lock);
            changed.wait(guard, [&] { return !isAlive || (wire && !isPaused); });
            if (!isAlive)
                return;
        }
        ReceiveStep();
    }
}

// ---- The main thread's side ----

static PerRun<Ref<SocketClient>> instance;

Ref<SocketClient> SocketClient::Instance()
{
    if (!*instance) {
        instance = Object::New("SocketClient", Scene::Root())->Add<SocketClient>();
        (*instance)->talk = std::make_shared<Talk>();
    }
    return instance;
}

Ref<SocketClient> SocketClient::GetSocketClient() { return instance; }

void SocketClient::DestroySocket()
{
    if (const Ref<SocketClient> client = instance) {
        client->CloseSocket();
        client->object->Destroy();
    }
}

void SocketClient::Connect(std::string_view socketHost)
{
    const size_t colon = std::min(socketHost.find(':'), socketHost.size());
    const std::string_view digits = socketHost.substr(std::min(colon + 1, socketHost.size()));
    int port = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), port);
    Instance()->Init(std::string(socketHost.substr(0, colon)), port);
}

bool SocketClient::Init(const std::string& ip, int port, bool isReconnect)
{
    if (ip.empty())
        return false;
    {
        const std::lock_guard guard(talk->lock);
        talk->transport = &Transport::Current();
        talk->mayReconnect = !RuntimeTool::IsTestChannel();
        talk->isTalkative = LogUtils::isDebugLog;
        talk->ip = ip;
        talk->port = port;
        if (!isReconnect) {
            talk->sendList.clear();
            talk->allPackages.clear();
        }
        talk->isWanted = true;
        talk->isRenewing = isReconnect;
        talk->failures = 0;
        talk->nextTry = 0;
        talk->Hang();
    }
    if (talk->transport->HasThreads() && !talk->threadSend.joinable()) {
        talk->threadSend = std::thread([talk = talk.get()] { talk->RunSend(); });
        talk->threadRecive = std::thread([talk = talk.get()] { talk->RunReceive(); });
    }
    ContinueThread();
    return true;
}

void SocketClient::AddSendMessageQueue(const protocol::Msg_C2S& c2s, bool isPrevent, float delayLoadingTime)
{
    if (isPrevent)
        Signs::cover(delayLoadingTime);
    const std::lock_guard guard(talk->lock);
    protocol::Msg_C2S& msg = talk->sendList.emplace_back(c2s);
    // Anybody in the same Wi-Fi can read it: the digest opens nothing else.
    msg.set_token(Session::token->empty() ? "" : MiscUtils::GetSha256Hash(*Session::token));
    msg.set_version(MiscUtils::GetVersionName());
    LogUtils::Log("添加消息到发送队列：" + NameOf(c2s.protoid()));
    talk->Tell();
}

void SocketClient::CreateHeart() { nextBeat = Clock::real + heartbeat; }

void SocketClient::PauseThread()
{
    if (RuntimeTool::IsTestChannel())
        return;
    LogUtils::Log("线程暂停");
    const std::lock_guard guard(talk->lock);
    talk->isPaused = true;
}

void SocketClient::ContinueThread()
{
    LogUtils::Log("线程继续");
    CreateHeart();
    const std::lock_guard guard(talk->lock);
    talk->isPaused = false;
    talk->isWanted = talk->isWanted || (talk->mayReconnect && !talk->ip.empty()); // It may have been closed.
    talk->Tell();
}

void SocketClient::CloseSocket()
{
    LogUtils::Log("关闭Socket");
    const std::lock_guard guard(talk->lock);
    talk->isWanted = false;
    talk->failures = 0;
    talk->Hang();
}

void SocketClient::Update()
{
    if (!talk->transport)
        return; // not connected yet
    if (!talk->transport->HasThreads()) {
        while (talk->SendStep() == 0) { }
        while (talk->ReceiveStep()) { }
    }
    if (Clock::real >= nextBeat) {
        CreateHeart();
        std::unique_lock guard(talk->lock);
        const bool isIdle = talk->sendList.empty(); // Whatever waits will do as well.
        guard.unlock();
        if (isIdle)
            MessageProcessor::SendMessage(protocol::SYSTEM_HEART_C2S);
    }

    std::unique_lock guard(talk->lock);
    if (talk->allPackages.empty())
        return;
    const protocol::Msg_S2C msg = std::move(talk->allPackages.front());
    talk->allPackages.pop_front();
    guard.unlock();
    LogUtils::Log("收到消息：" + NameOf(msg.protoid()));
    Signs::uncover();
    OfflineManager::OnSocketAnswer(msg);
    MessageProcessor::AnalysisMessage(msg);
}

std::string SocketClient::ip() const
{
    const std::lock_guard guard(talk->lock);
    return talk->ip;
}

int SocketClient::port() const
{
    const std::lock_guard guard(talk->lock);
    return talk->port;
}

int SocketClient::isConnected() const
{
    const std::lock_guard guard(talk->lock);
    return talk->wire ? 1 : talk->failures ? 0 : -1;
}

double SocketClient::Rests() const
{
    if (!talk->transport)
        return untilWoken;
    const std::lock_guard guard(talk->lock);
    return talk->transport->HasThreads() && talk->allPackages.empty() ? nextBeat - Clock::real : 0;
}

void SocketClient::Ended()
{
    {
        const std::lock_guard guard(talk->lock);
        talk->isAlive = false;
        talk->isWanted = false;
        talk->Hang();
    }
    if (talk->threadSend.joinable()) {
        talk->threadSend.join();
        talk->threadRecive.join();
    }
}
