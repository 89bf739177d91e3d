#pragma once
#include "stage/Hook.h"
#include <string>

namespace protocol {
class Msg_C2S;
}

// Where the server is. The hosts are settings of the build; a script or the built-in server puts in its own.
struct NetWorkConfigUtils {
    struct Hosts {
        std::string production, test, alternative; // of requests
        std::string status;                        // tells whether the server runs
        std::string files;                         // downloads
        std::string store;                         // the public side of the object store
        std::string map;                           // tells where an address or a place is
        std::string speech;                        // turns what was said into text; none: nothing does
        std::string share;                         // pages that show what was shared; none: nothing is
        std::string agreements;                    // their web site; none: the app shows its own texts
        std::string website;                       // the maker's, with the app to download; none: nothing leads there
    };
    static inline Hosts hosts { "https://api.invalid", "http://test.invalid", "http://alternative.invalid:37111",
        "https://status.invalid", "https://files.invalid", "https://store.invalid", "https://map.invalid",
        "https://speech.invalid" };
    static void UseServer(const std::string& address); // at one address, but for web pages: "http://127.0.0.1:37111"
    static inline bool isServerInside = false;         // the app's own one: what a family tells stays on its device

    static inline PerRun<bool> isLin { false }; // The server's status says that the alternative one is to be used.
    static inline PerRun<bool> IsIOSExamine { false }, iOSExamineIsRunning { false };

    static std::string TestUrl() { return hosts.test + "/kobu"; }
    static std::string CurrentUrl();
    static std::string HttpCommonUrl(); // Its number is another one each time.
    static std::string HttpServerStatuUrl();
    // "tivora_app/movie/movie.mp4", as a table has it; the app's own server has another port at each start.
    static std::string FileUrl(const std::string& path) { return hosts.files + "/" + path; }
    static std::string APKDownloadUrl() { return hosts.files + "/tivora_app/apk/"; }
    static std::string BundleDownLoadUrl();
    static std::string BundleDownLoadCommonUrl(); // what all channels share
    static inline Hook<bool()> isLocalVersion;    // Both then name the folder that was installed.
    static std::string ReportVoiceUrl() { return hosts.store + "/tivora_app/music/Doc/[id].mp3"; }
    static std::string EvaVoiceUrl() { return hosts.store + "/tivora_app/music/Eval/[id].mp3"; }

    // The envelope's bytes, empty when it has none; with their length before them as it travels over a socket.
    static std::string BuildPackage(const protocol::Msg_C2S& c2s, bool insertLength);
    static void GetSocketUrl(); // asks the server; its answer connects the socket
};
