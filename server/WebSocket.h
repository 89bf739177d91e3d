#pragma once
#include <string>
#include <string_view>

// A page has no other connection that stays than this one (RFC 6455): HTTP at first, then messages with a head each.
namespace server::WebSocket {
constexpr std::string_view begin = "GET ";

size_t LengthOfRequest(std::string_view received); // 0: not all of it is there
std::string Welcome(std::string_view request);     // Throws when a page would not begin like this.

size_t LengthOf(std::string_view received); // of the message at the beginning; 0: not all of it is there
struct Message {
    enum class Kind { More = 0, Text = 1, Bytes = 2, Close = 8, Ping = 9, Pong = 10 } kind;
    std::string body;
};
Message Read(std::string_view message);
std::string Write(Message::Kind kind, std::string_view body);
}
