#include "net/Outbox.h"
#include "framework/LoadingPnl.h"
#include "framework/MiscUtils.h"
#include "framework/Session.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/protocol/Messages.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/protocol/messages.pb.h"
#include "stage/Scene.h"
#include "utils/Hashes.h"
#include "utils/LogUtils.h"
#include "utils/Preferences.h"

COMPONENT(Outbox, Component)

constexpr double longestWait = 3; // seconds for which a report holds up questions
constexpr double longestRequest = 120;

struct Outbox::Letter {
    protocol::Msg_C2S msg;
    Ended ended;
    int number;
    bool isReport, isLost; // lost: there is no network
    double since = Clock::real;
    bool isOnWay = false;
};

Ref<Outbox> Outbox::Instance()
{
    static PerRun<Ref<Outbox>> instance;
    if (!*instance) {
        instance = Object::New("Outbox", Scene::Root())->Add<Outbox>();
        MessageProcessor::CommonMessageEventBind(); // The start page asks before the app's second stage.
    }
    return instance;
}

void Outbox::Add(const protocol::Msg_C2S& msg, Ended ended)
{
    const std::string name = NameOf(msg.protoid());
    const bool isLost = !MiscUtils::IsNetworkConnecting();
    LogUtils::Log((isLost ? "无法连接到网络：" : "发送Http请求：") + name);
    const auto added =
        std::make_shared<Letter>(Letter { msg, std::move(ended), ++lastNumber, !name.starts_with("REQUEST_"), isLost });
    letters.push_back(added);
    Letter& letter = *added;
    letter.msg.set_token(Session::token->empty() ? Preferences::GetText("tk") : *Session::token);
    letter.msg.set_version(MiscUtils::GetVersionName());
    if (MayLeave(letter))
        Post(letter);
}

bool Outbox::MayLeave(const Letter& letter) const
{
    if (letter.isOnWay || letter.isLost)
        return false;
    return std::ranges::none_of(letters, [&](const std::shared_ptr<Letter>& other) {
        const bool isBefore = other->isReport && !other->isLost && other->number < letter.number;
        return isBefore && (letter.isReport || Clock::real - other->since < longestWait);
    });
}

void Outbox::Update()
{
    const std::vector<std::shared_ptr<Letter>> now = letters;
    for (const std::shared_ptr<Letter>& letter : now) {
        if (letter->isLost)
            End(*letter, { .error = "no network" });
        else if (MayLeave(*letter))
            Post(*letter);
    }
}

// As a form's value: of the alphabet of Base64 three letters mean something else there.
static std::string Escaped(const std::string& base64)
{
    std::string text;
    text.reserve(base64.size() + base64.size() / 16);
    for (const char letter : base64)
        letter == '+' ? text += "%2B" : letter == '/' ? text += "%2F" : letter == '=' ? text += "%3D" : text += letter;
    return text;
}

void Outbox::Post(Letter& letter)
{
    letter.isOnWay = true;
    const std::string package = NetWorkConfigUtils::BuildPackage(letter.msg, false);
    Transport::Request request { .url = NetWorkConfigUtils::HttpCommonUrl(),
        .method = "POST",
        .body = "data=" + Escaped(MiscUtils::EncodeBase64(package)),
        .headers = { { "Content-Type", "application/x-www-form-urlencoded" } },
        .timeout = longestRequest };
    LogUtils::Log("HttpCommonUrl：" + request.url);
    Transport::Current().Ask(std::move(request), [box = Ref(this), number = letter.number](const auto& answer) {
        if (!box)
            return;
        const auto found = std::ranges::find(box->letters, number, &Letter::number);
        if (found != box->letters.end())
            box->End(**found, answer);
    });
}

// None for an answer that nobody can read. An empty one only says that the request has come.
static std::optional<protocol::Msg_S2C> Read(std::string body)
{
    std::erase(body, '"');
    if (body.empty())
        return protocol::Msg_S2C();
    try {
        return ProtobufSerilizer::DeSerialize<protocol::Msg_S2C>(MiscUtils::DecodeBase64(body));
    } catch (const std::invalid_argument&) {
        return {};
    }
}

// Has the shape of a server's refusal; its code, 0, is none of theirs.
static protocol::Msg_S2C FailureOf(const protocol::Msg_C2S& request)
{
    protocol::Msg_S2C msg;
    msg.set_protoid(protocol::COMMON_RESULT_S2C);
    protocol::CommonResult_S2C& result = *msg.mutable_commonresult();
    result.set_protoid(request.protoid());
    result.set_success(false);
    *result.mutable_c2s() = request;
    result.mutable_unknown_fields()->AddVarint(protocol::CommonResult_S2C::kErrorCodeFieldNumber, 0);
    return msg;
}

void Outbox::End(const Letter& ended, const Transport::Answer& answer)
{
    const auto found = std::ranges::find(letters, ended.number, &Letter::number);
    const std::shared_ptr<Letter> letter = *found;
    letters.erase(found);
    LoadingPnl::CloseLoading();

    const int request = letter->msg.protoid();
    std::optional<protocol::Msg_S2C> msg = answer.IsFine() ? Read(answer.body) : std::nullopt;
    if (!msg) {
        const std::string reason = answer.error.empty() ? "HTTP " + std::to_string(answer.status) : answer.error;
        LogUtils::Log(reason + "，请求失败：异常协议ID：" + NameOf(request));
        msg = FailureOf(letter->msg);
    }
    if (msg->has_commonresult() && !msg->commonresult().has_protoid()) // A server that could not even read it
        msg->mutable_commonresult()->set_protoid(letter->msg.protoid());
    const bool isRefused = msg->has_commonresult() && !msg->commonresult().success();
    const int code = isRefused ? ErrorCodeOf(msg->commonresult()) : protocol::ERROR_NORMAL;
    // A question that got no answer of its own: nobody needs to wait for it, unless it was asked once more.
    if (msg->protoid() != AnswerOf(request)
        && std::ranges::none_of(letters, [&](const auto& other) { return other->msg.protoid() == request; }))
        MessageEventPoolManager::EndOneShot(protocol::ProtoId(AnswerOf(request)));
    // What an expired login has sent is sent again after the next one.
    if (letter->ended)
        letter->ended(code != 0 && code != protocol::ERROR_LOGIN_TOKEN_EXPIRED);
    if (!msg->has_protoid())
        return;
    MessageProcessor::AnalysisMessage(*msg);
    if (LogUtils::isDebugLog && LogUtils::isDebugLog())
        LogUtils::Log(
            "<color=cyan>收到http返回：</color>protoId=" + NameOf(msg->protoid()) + "  msg=\n\n\n" + ToLog(*msg));
}
