#include "server/HttpFront.h"
#include <algorithm>
#include <arpa/inet.h>
#include <charconv>
#include <cstring>
#include <strings.h>

namespace server {

namespace {

constexpr size_t longestHead = 64 << 10, largestMessage = 1 << 20, largestUpload = 16 << 20; // a photo in full size
// Pages of other addresses may read all answers: who asks is known by the token in the request, never by a cookie.
constexpr std::string_view forPages =
    "Access-Control-Allow-Origin: *\r\nAccess-Control-Expose-Headers: Content-Length, Content-Range\r\n";
constexpr double forever = 130; // Longer than any client waits.

// "GET /a%20b?c HTTP/1.1" and the headers below it
WebRequest HeadOf(std::string_view text)
{
    WebRequest request;
    const std::string_view first = text.substr(0, text.find("\r\n"));
    const size_t method = first.find(' '), target = first.find(' ', method + 1);
    if (method == first.npos || target == first.npos || !first.substr(target + 1).starts_with("HTTP/1."))
        throw std::invalid_argument("this is no request");
    request.method = first.substr(0, method);
    std::string_view path = first.substr(method + 1, target - method - 1);
    path = path.substr(0, path.find('?'));
    for (size_t i = 0; i < path.size(); ++i) {
        unsigned letter = static_cast<unsigned char>(path[i]);
        if (letter == '%' && i + 2 < path.size()
            && std::from_chars(&path[i + 1], &path[i] + 3, letter, 16).ptr == &path[i] + 3)
            i += 2;
        request.path += static_cast<char>(letter);
    }
    for (size_t start = first.size() + 2; start < text.size();) {
        const size_t end = std::min(text.find("\r\n", start), text.size());
        const std::string_view line = text.substr(start, end - start);
        start = end + 2;
        const size_t colon = line.find(':'), value = line.find_first_not_of(" \t", colon + 1);
        if (colon != line.npos && value != line.npos)
            request.headers.emplace(line.substr(0, colon), line.substr(value));
    }
    return request;
}

// A house has as many IPv6 addresses as it likes; what they have in common is the first half.
std::string HouseOf(const std::string& address)
{
    in6_addr bytes;
    if (inet_pton(AF_INET6, address.c_str(), &bytes) != 1 || IN6_IS_ADDR_V4MAPPED(&bytes))
        return address;
    std::memset(&bytes.s6_addr[8], 0, 8);
    char house[INET6_ADDRSTRLEN];
    return inet_ntop(AF_INET6, &bytes, house, sizeof house);
}

// Where another server of this machine stands before this one, it tells as the last whom it has let in.
std::string AddressOf(const WebRequest& request, const std::string& address)
{
    if (!address.starts_with("127."))
        return address;
    const std::string passedOn = request.Header("X-Forwarded-For");
    const size_t last = passedOn.find_last_of(", ");
    return HouseOf(passedOn.substr(last == passedOn.npos ? 0 : last + 1));
}

std::string_view Reason(int status)
{
    constexpr std::pair<int, std::string_view> reasons[] = { { 200, "OK" }, { 204, "No Content" },
        { 206, "Partial Content" }, { 400, "Bad Request" }, { 403, "Forbidden" }, { 404, "Not Found" },
        { 405, "Method Not Allowed" }, { 416, "Range Not Satisfiable" }, { 503, "Service Unavailable" } };
    const auto found = std::ranges::find(reasons, status, &std::pair<int, std::string_view>::first);
    return found == std::end(reasons) ? "Unknown" : found->second;
}

}

class HttpFront::Guest : public Door::Guest {
public:
    Guest(HttpFront& front, std::string address)
        : front(front)
        , address(std::move(address))
    {
    }

    size_t LengthOf(std::string_view received) override
    {
        if (!length) {
            const size_t end = received.find("\r\n\r\n", searched);
            if (end == received.npos) {
                searched = std::max<size_t>(received.size(), 3) - 3;
                if (received.size() > longestHead)
                    throw std::length_error("no request begins like this");
                return 0;
            }
            request = HeadOf(received.substr(0, end));
            const size_t largestBody = front.pages.IsUpload(request) ? largestUpload : largestMessage;
            const std::string body = request.Header("Content-Length");
            size_t bodyLength = 0;
            const auto [stop, error] = std::from_chars(body.data(), body.data() + body.size(), bodyLength);
            if (error != std::errc() ? !body.empty() : stop != body.data() + body.size() || bodyLength > largestBody)
                throw std::length_error("no request is as long");
            if (!request.Header("Transfer-Encoding").empty())
                throw std::invalid_argument("a request says at first how long it is");
            head = end + 4;
            length = head + bodyLength;
        }
        if (received.size() < length)
            return 0;
        searched = 0;
        return std::exchange(length, 0);
    }

    size_t Expected() const override { return length; }
    std::string Address() const override { return AddressOf(request, address); }

    Door::Said Answer(std::string message) override
    {
        WebRequest request = std::exchange(this->request, {}); // Its body is not kept until the next one.
        request.address = AddressOf(request, address);
        request.body = std::move(message.erase(0, head));
        if (request.method == "OPTIONS") // A page asks first whether it may.
            return { "HTTP/1.1 204 No Content\r\n" + std::string(forPages)
                + "Access-Control-Allow-Methods: GET, POST, PUT, DELETE\r\nAccess-Control-Max-Age: 86400\r\n"
                  "Access-Control-Allow-Headers: Content-Type, Authorization, X-Date, Range\r\n\r\n" };
        const bool isLast = !strcasecmp(request.Header("Connection").c_str(), "close");
        WebAnswer answer = front.pages.Answer(request);

        using Kind = Trouble::Kind;
        const auto suffers = [&](Kind kind) { return answer.trouble && answer.trouble->kind == kind; };
        if (suffers(Kind::Late))
            front.Wait(answer.trouble->seconds);
        if (suffers(Kind::LostRequest) || suffers(Kind::LostAnswer))
            front.Wait(forever);
        if (answer.trouble)
            answer.body += std::exchange(answer.file, {}).Next(SIZE_MAX);
        if (suffers(Kind::Garbage))
            std::ranges::reverse(answer.body);

        std::string bytes = "HTTP/1.1 " + std::to_string(answer.status) + " " + std::string(Reason(answer.status))
            + "\r\nContent-Type: application/octet-stream\r\n" + std::string(forPages);
        if (answer.status != 204)
            bytes += "Content-Length: " + std::to_string(answer.body.size() + answer.file.length) + "\r\n";
        if (!answer.range.empty())
            bytes += "Content-Range: " + answer.range + "\r\n";
        bytes += isLast ? "Connection: close\r\n\r\n" : "\r\n";
        if (suffers(Kind::CutAnswer))
            answer.body.resize(answer.body.size() / 2);
        return { bytes + answer.body, isLast || suffers(Kind::CutAnswer), std::move(answer.file) };
    }

private:
    HttpFront& front;
    const std::string address;
    WebRequest request {};
    size_t searched = 0; // for the end of the head
    size_t head = 0, length = 0;
};

HttpFront::HttpFront(const std::string& host, int port, Pages& pages)
    : pages(pages)
    , door(host, port, [this](const std::string& address) { return std::make_unique<Guest>(*this, address); })
{
    door.Open(128);
}

HttpFront::~HttpFront()
{
    {
        const std::lock_guard guard(lock);
        isEnding = true;
    }
    ending.notify_all();
}

void HttpFront::Wait(double seconds)
{
    std::unique_lock guard(lock);
    ending.wait_for(guard, std::chrono::duration<double>(seconds), [&] { return isEnding; });
}

}
