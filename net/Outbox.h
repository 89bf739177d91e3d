#pragma once
#include "net/Transport.h"
#include "stage/Object.h"

namespace protocol {
class Msg_C2S;
}

// Requests on their way to the server. Reports leave one after another, in order; a question waits for the reports
// before it, but not long. Every request ends, with the server's answer or with a failure that is told like one.
class Outbox : public Component {
public:
    static Ref<Outbox> Instance();
    using Ended = std::function<void(bool isDone)>; // false: the server has not taken it, or nobody knows
    void Add(const protocol::Msg_C2S& msg, Ended ended = nullptr);
    void Update() override;

private:
    struct Letter;
    void Post(Letter& letter);
    void End(const Letter& letter, const Transport::Answer& answer);
    bool MayLeave(const Letter& letter) const;

    std::vector<std::shared_ptr<Letter>> letters; // oldest first
    int lastNumber = 0;
};
