#pragma once
#include "net/Transport.h"
#include "stage/Object.h"

namespace protocol {
class CommonResult_S2C;
class Msg_C2S;
class Msg_S2C;
}

// Requests on their way to the server. Reports leave one after another, in order, and a question after the reports
// before it; but none of them waits long. Every request ends, with the server's answer or with a failure that is told
// like one.
class Outbox : public Component {
public:
    METHODS(Instance, Add, Ask, StopWaiting)
    STATE(letters, lastNumber, lastChange)

    static Ref<Outbox> Instance();

    // isDone: the server has taken it, or said that it never will. Otherwise nobody knows, and it may be sent again;
    // when the answer comes after all, that is told, too.
    using Ended = std::function<void(bool isDone, const protocol::Msg_S2C& answer)>;
    // Without an answer it goes again after about a second, for as long as `isWanted` says so.
    void Add(const protocol::Msg_C2S& msg, Ended ended = nullptr, std::function<bool()> isWanted = nullptr);

    // For MessageProcessor::Await
    struct Person {
        Ref<Thing> owner;            // Without it nobody hears anything.
        std::function<void()> freed; // The wait is over, however it ended.
        std::function<void(const protocol::Msg_S2C& answer)> answered;
        std::function<void()> lost;
        std::function<void(const protocol::CommonResult_S2C& result)> refused;
        int tries = 2;             // 1: what must not be done twice
        bool isPatient = false;    // waits in its turn, and as long as it takes
        bool isPersistent = false; // asks in its turn, and again until there is an answer
        bool isForAll = false;     // Open screens show the answer, too.
    };
    void Ask(const protocol::Msg_C2S& question, Person person);
    void StopWaiting(Ref<Thing> owner, int question);

    void Created() override;
    void Update() override;
    double Rests() const override;

private:
    struct Letter;
    using LetterRef = std::shared_ptr<Letter>; // shared: the list may change while one is looked at
    void Put(const LetterRef& letter);
    void Post(Letter& letter);
    void AskAgain(const LetterRef& letter);
    void Receive(const LetterRef& letter, const Transport::Answer& answer);
    void End(const LetterRef& letter, const protocol::Msg_S2C& answer);
    void GiveUp(Letter& letter);
    bool MayLeave(const Letter& letter) const;
    int FreePlaces() const; // for what is kept for the server

    std::vector<LetterRef> letters; // oldest first
    int lastNumber = 0, lastChange = 0;
};
