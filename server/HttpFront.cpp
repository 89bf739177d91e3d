#include "server/HttpFront.h"
#include "net/protocol/Messages.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "server/Base64.h"
#include <charconv>
#include <httplib.h>

namespace {

constexpr size_t largestForm = 8 << 20;
constexpr size_t largestFile = 64 << 20;

// The value of one field of a URL-encoded form.
std::optional<std::string> FieldOf(const std::string& form, const std::string& name)
{
    for (size_t start = 0; start < form.size();) {
        const size_t end = std::min(form.find('&', start), form.size());
        const std::string_view pair = std::string_view(form).substr(start, end - start);
        start = end + 1;
        if (!pair.starts_with(name + "="))
            continue;
        std::string value;
        for (size_t i = name.size() + 1; i < pair.size(); ++i) {
            unsigned letter = static_cast<unsigned char>(pair[i]);
            if (letter == '%' && i + 2 < pair.size()
                && std::from_chars(&pair[i + 1], &pair[i + 3], letter, 16).ptr == &pair[i + 3])
                i += 2;
            value += letter == ' ' ? '+' : static_cast<char>(letter); // Base64 has no space, but often a plus.
        }
        return value;
    }
    return {};
}

protocol::Msg_S2C Refusal(protocol::ErrorCode code)
{
    protocol::Msg_S2C envelope;
    envelope.set_protoid(protocol::COMMON_RESULT_S2C);
    envelope.mutable_commonresult()->set_success(false);
    envelope.mutable_commonresult()->set_errorcode(code);
    return envelope;
}

void Print(const protocol::Msg_C2S& request, const Reply& reply)
{
    const bool isRefused =
        reply.envelope && reply.envelope->has_commonresult() && !reply.envelope->commonresult().success();
    std::printf("%d %s user %lld: %s\n", request.protoid(), NameOf(request.protoid()).c_str(),
        static_cast<long long>(reply.user),
        isRefused ? protocol::ErrorCode_Name(reply.envelope->commonresult().errorcode()).c_str() : "answered");
    std::fflush(stdout);
}

constexpr const char* status = R"({"status":1,"result":{"android":{"running":true,"notice":"","android_test":false}}})";
constexpr const char* place = R"({"status":0,"content":{"address_detail":{"province":"浙江省","city":"杭州市",)"
                              R"("city_code":179},"point":{"x":"120.21","y":"30.25"}}})";
constexpr const char* address = R"({"status":0,"result":{"addressComponent":{"province":"浙江省","city":"杭州市"},)"
                                R"("cityCode":179}})";

}

HttpFront::HttpFront(const std::string& host, int wanted, Desk& desk, SocketFront& sockets, Troubles& troubles,
    Files files, Speech& speech, bool isVerbose)
    : desk(desk)
    , sockets(sockets)
    , troubles(troubles)
    , files(std::move(files))
    , speech(speech)
    , isVerbose(isVerbose)
    , server(std::make_unique<httplib::Server>())
{
    using httplib::ContentReader, httplib::Request, httplib::Response;
    const auto say = [](const char* json) {
        return [json](const Request&, Response& response) { response.set_content(json, "application/json"); };
    };
    const auto read = [](const ContentReader& reader, size_t most) {
        std::string body;
        const bool isWhole = reader([&](const char* bytes, size_t size) {
            body.append(bytes, size);
            return body.size() <= most;
        });
        return isWhole ? std::optional(std::move(body)) : std::nullopt;
    };

    server->set_tcp_nodelay(true);
    server->set_keep_alive_max_count(std::numeric_limits<int>::max());
    server->set_payload_max_length(largestFile);
    server->new_task_queue = [] { return new httplib::ThreadPool(64); };

    // With a reader, because the library itself refuses forms of more than 8,192 bytes.
    server->Post(R"(.*/gate/app/post\d+)", [=, this](const Request&, Response& response, const ContentReader& reader) {
        std::optional<Trouble> trouble;
        const std::optional<std::string> form = read(reader, largestForm);
        std::string text = form
            ? Gate(*form, trouble)
            : EncodeBase64(*ProtobufSerilizer::Serialize(Refusal(protocol::ERROR_HTTP_PROTO_LENGTH)));
        using Kind = Trouble::Kind;
        constexpr double forever = 130; // Longer than any client waits.
        const Kind kind = trouble ? trouble->kind : Kind::Late;
        if (kind == Kind::LostRequest || kind == Kind::LostAnswer || kind == Kind::Late)
            if (trouble)
                Wait(kind == Kind::Late ? trouble->seconds : forever);
        if (text.empty() || kind == Kind::Refused) {
            response.status = 503;
        } else if (kind == Kind::CutAnswer) {
            response.set_content_provider(text.size(), "text/plain", [text](size_t, size_t, httplib::DataSink& sink) {
                sink.write(text.data(), text.size() / 2);
                return false;
            });
        } else {
            if (kind == Kind::Garbage)
                std::ranges::reverse(text);
            response.set_content(text, "text/plain");
        }
    });
    server->Post(".*/status/server/status", say(status));
    server->Post(".*/kobu/server", say(status));
    server->Post(".*/location/ip", say(place));
    server->Post(".*/reverse_geocoding/v3", say(address));
    server->Post("/", [this](const Request& request, Response& response) {
        const std::optional<Trouble> trouble = this->troubles.Meet(Trouble::speech);
        if (trouble)
            Wait(trouble->kind == Trouble::Kind::Late ? trouble->seconds : 130);
        response.set_content(
            this->speech.Answer({ request.get_header_value("Authorization"), request.get_header_value("Host"),
                                    request.get_header_value("Content-Type"),
                                    request.get_header_value("X-TC-Timestamp"), request.body },
                this->files),
            "application/json");
    });

    server->Get("/.+", [this](const Request& request, Response& response) {
        if (std::optional<std::string> content = this->files.Read(request.path.substr(1)))
            response.set_content(std::move(*content), "application/octet-stream");
        else
            response.status = 404;
    });
    server->Put("/.+", [=, this](const Request& request, Response& response, const ContentReader& reader) {
        const std::optional<std::string> body = read(reader, largestFile);
        response.status = body && this->files.Write(request.path.substr(1), *body) ? 200 : 400;
    });
    server->Delete("/.+", [this](const Request& request, Response& response) {
        response.status = this->files.Delete(request.path.substr(1)) ? 204 : 404;
    });

    // The library's own queue holds five callers; a sixth would wait for a second.
    socket_t listener = -1;
    server->set_socket_options([&](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        listener = socket;
    });
    port = wanted ? wanted : server->bind_to_any_port(host);
    if (port < 0 || (wanted && !server->bind_to_port(host, wanted)))
        throw std::runtime_error("port " + std::to_string(wanted) + " of " + host + " cannot be used");
    listen(listener, 256);
    thread = std::thread([this] { server->listen_after_bind(); });
    while (!server->is_running()) // Until then it could not be stopped.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

HttpFront::~HttpFront()
{
    {
        const std::lock_guard guard(lock);
        isEnding = true;
    }
    ending.notify_all();
    server->stop();
    thread.join();
}

std::string HttpFront::Gate(const std::string& form, std::optional<Trouble>& trouble)
{
    const auto refuse = [](protocol::ErrorCode code) {
        return EncodeBase64(ProtobufSerilizer::Serialize(Refusal(code)).value_or(""));
    };
    const std::optional<std::string> data = FieldOf(form, "data");
    if (!data)
        return refuse(protocol::ERROR_HTTP_PARAM_NOT_ENOUGH);
    const std::optional<std::string> bytes = DecodeBase64(*data);
    const auto request = bytes ? ProtobufSerilizer::DeSerialize<protocol::Msg_C2S>(*bytes) : std::nullopt;
    if (!request)
        return refuse(protocol::ERROR_HTTP_PROTO_ERROR);

    trouble = troubles.Meet(request->protoid());
    if (trouble && (trouble->kind == Trouble::Kind::LostRequest || trouble->kind == Trouble::Kind::Refused))
        return "";
    try {
        const Reply reply = desk.Ask(*request);
        sockets.Send(reply.pushes);
        if (isVerbose)
            Print(*request, reply);
        return reply.envelope ? EncodeBase64(ProtobufSerilizer::Serialize(*reply.envelope).value_or("")) : "";
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The server's store failed: %s\n", error.what());
        return "";
    }
}

bool HttpFront::Wait(double seconds)
{
    std::unique_lock guard(lock);
    return !ending.wait_for(guard, std::chrono::duration<double>(seconds), [&] { return isEnding; });
}
