#pragma once
#include <optional>
#include <string>

namespace protocol {
class RequestLogin_C2S;
enum BindAccountType : int;
enum LoginType : int;
}

// What another app says of a person, as a request to sign in with it, or to bind it. None when that names nobody.
std::optional<protocol::RequestLogin_C2S> LoginOf(protocol::LoginType way, const std::optional<std::string>& info);
