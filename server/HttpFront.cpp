#include "server/HttpFront.h"
#include <httplib.h>
#include <poll.h>
#include <set>

namespace {

constexpr size_t largestBody = 64 << 20;
constexpr double forever = 130; // Longer than any client waits.
constexpr int idle = 60'000;    // Milliseconds after which a silent connection is closed.

class Connection : public httplib::Stream {
public:
    explicit Connection(int handle)
        : handle(handle)
    {
    }
    bool HasRequest() const { return next < received.size() || IsReady(POLLIN, idle); }

    bool is_readable() const override { return next < received.size() || IsReady(POLLIN, 5000); }
    bool is_writable() const override { return IsReady(POLLOUT, 5000); }
    ssize_t read(char* bytes, size_t size) override
    {
        if (next == received.size()) {
            received.resize(4096);
            const ssize_t count = is_readable() ? recv(handle, received.data(), received.size(), 0) : -1;
            received.resize(std::max<ssize_t>(count, 0));
            next = 0;
            if (count <= 0)
                return count;
        }
        const size_t count = received.copy(bytes, size, next);
        next += count;
        return static_cast<ssize_t>(count);
    }
    ssize_t write(const char* bytes, size_t size) override { return send(handle, bytes, size, MSG_NOSIGNAL); }
    void get_remote_ip_and_port(std::string&, int&) const override { }
    void get_local_ip_and_port(std::string&, int&) const override { }
    int socket() const override { return handle; }

private:
    bool IsReady(short what, int milliseconds) const
    {
        pollfd wait { handle, what, 0 };
        return poll(&wait, 1, milliseconds) > 0;
    }

    const int handle;
    std::string received;
    size_t next = 0;
};

}

// The library keeps its connections to itself, and an idle one would hold up the end for seconds. This one knows them.
class HttpFront::Library : public httplib::Server {
public:
    // Its own queue holds five callers; a sixth would wait for a second.
    void WidenDoor() { ::listen(svr_sock_, 256); }
    void End()
    {
        stop();
        const std::lock_guard guard(lock);
        isEnding = true;
        for (const int socket : sockets)
            shutdown(socket, SHUT_RDWR);
    }

private:
    bool process_and_close_socket(int socket) override
    {
        {
            const std::lock_guard guard(lock);
            if (!isEnding)
                sockets.insert(socket);
        }
        Connection connection(socket);
        bool isOver = isEnding;
        while (!isOver && connection.HasRequest())
            isOver |= !process_request(connection, false, isOver, nullptr);
        const std::lock_guard guard(lock);
        sockets.erase(socket);
        close(socket);
        return true;
    }

    std::mutex lock;
    std::set<int> sockets;
    std::atomic<bool> isEnding = false;
};

HttpFront::HttpFront(const std::string& host, int wanted, Pages& pages)
    : server(std::make_unique<Library>())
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
    server->set_payload_max_length(largestBody);
    server->new_task_queue = [] { return new httplib::ThreadPool(64); };
    // The library would let a second server take the same port.
    server->set_socket_options([](int socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    port = wanted ? wanted : server->bind_to_any_port(host);
    if (port < 0 || (wanted && !server->bind_to_port(host, wanted)))
        throw std::runtime_error("port " + std::to_string(wanted) + " of " + host + " cannot be used");
    server->WidenDoor();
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
    server->End();
    thread.join();
}

void HttpFront::Wait(double seconds)
{
    std::unique_lock guard(lock);
    ending.wait_for(guard, std::chrono::duration<double>(seconds), [&] { return isEnding; });
}
