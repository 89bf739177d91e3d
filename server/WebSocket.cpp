#include "server/WebSocket.h"
#include <algorithm>
#include <openssl/evp.h>
#include <stdexcept>

namespace server::WebSocket {

constexpr size_t longestRequest = 64 << 10, longestMessage = 1 << 20;

size_t LengthOfRequest(std::string_view received)
{
    constexpr std::string_view end = "\r\n\r\n";
    const size_t found = received.find(end);
    if (found == received.npos && received.size() > longestRequest)
        throw std::length_error("no request begins like this");
    return found == received.npos ? 0 : found + end.size();
}

static std::string KeyOf(std::string_view request)
{
    std::string lower(request);
    std::ranges::transform(lower, lower.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    constexpr std::string_view name = "\r\nsec-websocket-key:";
    const size_t found = lower.find(name);
    if (found == lower.npos)
        throw std::invalid_argument("this asks for no connection that stays");
    const size_t first = std::min(request.find_first_not_of(" \t", found + name.size()), request.size());
    return std::string(request.substr(first, request.find_first_of(" \t\r", first) - first));
}

std::string Welcome(std::string_view request)
{
    const std::string key = KeyOf(request) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11"; // as the standard has it
    unsigned char digest[EVP_MAX_MD_SIZE], text[2 * EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(key.data(), key.size(), digest, &length, EVP_sha1(), nullptr);
    const int size = EVP_EncodeBlock(text, digest, int(length));
    return "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: "
        + std::string(reinterpret_cast<char*>(text), size_t(size)) + "\r\n\r\n";
}

namespace {
struct Head {
    size_t length = 0, body = 0; // length 0: not all of the head is there
};
}

static Head HeadOf(std::string_view received)
{
    const auto byte = [&](size_t at) { return size_t(uint8_t(received[at])); };
    if (received.size() < 2)
        return {};
    constexpr size_t mask = 4;
    if (!(byte(1) & 0x80))
        throw std::invalid_argument("a page masks what it sends");
    const size_t small = byte(1) & 0x7F, more = small == 127 ? 8 : small == 126 ? 2 : 0;
    Head head { 2 + more + mask, more ? 0 : small };
    if (received.size() < head.length)
        return {};
    for (size_t i = 0; i < more; ++i)
        head.body = head.body << 8 | byte(2 + i);
    if (head.body > longestMessage)
        throw std::length_error("no message is as long");
    return head;
}

size_t LengthOf(std::string_view received)
{
    const Head head = HeadOf(received);
    return head.length && received.size() >= head.length + head.body ? head.length + head.body : 0;
}

Message Read(std::string_view message)
{
    const Head head = HeadOf(message);
    Message read { Message::Kind(message[0] & 0x0F), std::string(message.substr(head.length, head.body)) };
    const std::string_view mask = message.substr(head.length - 4, 4);
    for (size_t i = 0; i < read.body.size(); ++i)
        read.body[i] = char(read.body[i] ^ mask[i % 4]);
    return read;
}

std::string Write(Message::Kind kind, std::string_view body)
{
    std::string message { char(0x80 | int(kind)) };
    const size_t size = body.size(), more = size > 0xFFFF ? 8 : size > 125 ? 2 : 0;
    message += char(more == 8 ? 127 : more == 2 ? 126 : size);
    for (size_t i = more; i-- > 0;)
        message += char(size >> 8 * i);
    return message.append(body);
}

}
