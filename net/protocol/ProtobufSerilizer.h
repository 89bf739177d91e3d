#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

// Messages become bytes and back. Never throws: a failure is logged and gives nothing.
class ProtobufSerilizer {
public:
    static std::optional<std::string> Serialize(const google::protobuf::Message& message);

    template <class T> static std::optional<T> DeSerialize(std::string_view bytes)
    {
        std::optional<T> message(std::in_place);
        if (!Read(bytes, *message))
            message.reset();
        return message;
    }

private:
    static bool Read(std::string_view bytes, google::protobuf::Message& message);
};
