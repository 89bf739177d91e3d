#pragma once
#include "stage/Fields.h"
#include "stage/PerRun.h"
#include <map>
#include <string>
#include <string_view>

// How bytes leave the app and come back: over the network (WebTransport), or straight into a server in this process.
// Everything above is the same code for both. Called on the main thread, where all answers arrive too.
class Transport {
public:
    struct Answer {
        FIELDS(status, body, error)
        STATE(headers)
        int status = 0; // 0: none came
        std::string body {}, error {};
        std::map<std::string, std::string> headers {}; // their names in lower case
        bool IsFine() const { return status >= 200 && status < 300; }
        // What modules get when nothing could be asked is nil.
        static constexpr std::string_view withoutNetwork = "no network";
        friend void ToLua(lua_State* lua, const Answer& answer);
        std::string Failure() const { return error.empty() ? "HTTP " + std::to_string(status) : error; }
    };
    struct Request {
        std::string url;
        std::string method = "GET";
        std::string body {};
        std::map<std::string, std::string> headers {};
        double timeout = 0; // in seconds; 0: as long as something comes
        // For large files: takes the body piece by piece, the last one too. `answered` is still told of the end.
        std::function<void(const Answer& piece)> receive {};
    };
    using Answered = std::function<void(const Answer& answer)>;

    // A connection that stays. The sending thread connects and sends, the receiving one receives; anyone may close it.
    class Wire {
    public:
        virtual ~Wire() = default;
        virtual bool Connect() = 0;                     // within 5 s
        virtual int Send(std::string_view bytes) = 0;   // how many went; −1: it is broken
        virtual int Receive(char* into, int count) = 0; // how many came; −1: it is over; 0: nothing yet
        virtual void Close() = 0;                       // wakes whoever waits on it
    };

    virtual ~Transport() = default;
    virtual void Ask(Request request, Answered answered) = 0; // Each is answered once, in the order of completion.
    virtual std::shared_ptr<Wire> MakeWire(const std::string& host, int port) = 0;
    virtual bool HasThreads() const = 0; // else everything is done within the frames, on the scene's clock
    virtual void Update() = 0;           // hands over what has arrived; one with threads calls Screen::Wake() then

    // The real one, unless a script has put in another. Ticked once a frame from the first use on.
    static Transport& Current();
    static void Use(std::unique_ptr<Transport> transport);
};
