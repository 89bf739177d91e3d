#include "server/HttpFront.h"
#include <httplib.h>

namespace {

constexpr size_t largestBody = 64 << 20;
constexpr double forever = 130; // Longer than any client waits.

}

HttpFront::HttpFront(const std::string& host, int wanted, Pages& pages)
    : server(std::make_unique<httplib::Server>())
{
    using httplib::ContentReader, httplib::Request, httplib::Response;

    const auto answer = [this, &pages](const Request& request, Response& response, std::string body) {
        WebAnswer answer = pages.Answer(
            { request.method, request.path, std::move(body), { request.headers.begin(), request.headers.end() } });
        using Kind = Trouble::Kind;
        const std::optional<Trouble>& trouble = answer.trouble;
        if (trouble && trouble->kind == Kind::Late)
            Wait(trouble->seconds);
        if (trouble && (trouble->kind == Kind::LostRequest || trouble->kind == Kind::LostAnswer))
            Wait(forever);
        if (trouble && trouble->kind == Kind::Garbage)
            std::ranges::reverse(answer.body);
        if (answer.status != 200) // The library says 206 by itself where a range was asked for.
            response.status = answer.status;
        if (!trouble || trouble->kind != Kind::CutAnswer)
            return response.set_content(answer.body, "application/octet-stream");
        const std::string half = answer.body.substr(0, answer.body.size() / 2);
        response.set_content_provider(
            answer.body.size(), "application/octet-stream", [half](size_t, size_t, httplib::DataSink& sink) {
                sink.write(half.data(), half.size());
                return false;
            });
    };
    // Read here, because the library itself refuses forms of more than 8,192 bytes.
    const auto readAndAnswer = [answer](const Request& request, Response& response, const ContentReader& reader) {
        std::string body;
        if (reader([&](const char* bytes, size_t size) {
                body.append(bytes, size);
                return body.size() <= largestBody;
            }))
            answer(request, response, std::move(body));
        else
            response.status = 413;
    };
    const auto answerWithoutBody = [answer](
                                       const Request& request, Response& response) { answer(request, response, ""); };
    server->Get(".*", answerWithoutBody);
    server->Delete(".*", answerWithoutBody);
    server->Post(".*", readAndAnswer);
    server->Put(".*", readAndAnswer);

    server->set_tcp_nodelay(true);
    server->set_keep_alive_max_count(std::numeric_limits<int>::max());
    server->set_payload_max_length(largestBody);
    server->new_task_queue = [] { return new httplib::ThreadPool(64); };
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

void HttpFront::Wait(double seconds)
{
    std::unique_lock guard(lock);
    ending.wait_for(guard, std::chrono::duration<double>(seconds), [&] { return isEnding; });
}
