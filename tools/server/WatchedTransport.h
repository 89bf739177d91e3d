#pragma once
#include "net/protocol/messages.pb.h"
#include "tools/server/DirectTransport.h"
#include "utils/Hashes.h"

namespace server {
// Remembers what the app has asked.
class WatchedTransport : public DirectTransport {
public:
    using DirectTransport::DirectTransport;
    void Ask(Request request, Answered answered) override
    {
        std::string form = request.body;
        for (const auto& [code, letter] : { std::pair("%2B", "+"), { "%2F", "/" }, { "%3D", "=" } })
            for (size_t at; (at = form.find(code)) != form.npos;)
                form.replace(at, 3, letter);
        protocol::Msg_C2S msg;
        if (form.starts_with("data=") && msg.ParseFromString(MiscUtils::DecodeBase64(form.substr(5))))
            sent.push_back(msg);
        DirectTransport::Ask(std::move(request), std::move(answered));
    }
    std::vector<protocol::Msg_C2S> sent;
};
}
