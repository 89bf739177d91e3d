#pragma once
#include <string>

class Json;
namespace protocol {
class Msg_C2S;
}

// A request as modules and scripts write it: its name, and its content as a table or as JSON. Throws what is wrong.
protocol::Msg_C2S MessageOf(const std::string& name, const Json& body);
