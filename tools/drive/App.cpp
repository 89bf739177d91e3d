#include "tools/drive/App.h"
#include "account/LoginPage.h"
#include "framework/BundleManager.h"
#include "framework/EternalAppObject.h"
#include "framework/LoadingPnl.h"
#include "framework/Native.h"
#include "framework/RuntimeTool.h"
#include "framework/ThirdPartySdkManager.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OSSUtils.h"
#include "net/SpeechRecognition.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "stage/Driver.h"
#include "stage/Input.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "tools/server/WatchedTransport.h"
#include "utils/Folders.h"
#include "utils/Hashes.h"
#include "utils/Json.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include <filesystem>
#include <random>
#include <set>
#include <unistd.h>

// The whole app for scripts, with a server in the same process on the script's clock.
//     start {}                                    a device that never had the app
//     start { device = "anna" }                   the same device as the last time with this name
//     start { page = "LoginPage" }                without the way there
//     start { network = false, channel = "Test" }
//     start { isNew = true }                      亮亮 asks the first questions and shows the house

static std::string device;
static bool hasNetwork = true;

static const Driver::Setting deviceSetting { "device", std::string(),
    [](std::string name) { device = std::move(name); } };
static const Driver::Setting channelSetting { "channel", std::string("own"),
    [](std::string channel) { MiscUtils::SetChannel(channel); } };

namespace {
struct Home { // of all devices of this script, and of their server
    Home() { std::filesystem::remove_all(folder); }
    ~Home() { std::filesystem::remove_all(folder); }
    const Path folder = std::filesystem::temp_directory_path() / ("pellavo-drive-" + std::to_string(getpid()));
};
}
static const Path& HomeFolder()
{
    static const Home home;
    return home.folder;
}

static std::vector<std::string> serverSays; // what a person would read: codes sent to a phone

server::DirectServer& TheServer()
{
    static server::DirectServer server(
        server::ServerOptions { .folder = HomeFolder() + "/server",
            .files = { HomeFolder() + "/offered" },
            .package = GlobalVariableUtils::StreamingBundleFolderPath(),
            .console = [](const std::string& line) { serverSays.push_back(line); },
            .uploadKey = "drive",
            .facts =
                [] {
                    server::Facts facts = server::Facts::OfApp();
                    facts.takesOutsideAccounts = true; // A script plays the other apps, too.
                    facts.isAtHome = true;
                    return facts;
                }() },
        [] { return int64_t(Clock::WallSeconds() * 1000); },
        // Its own: each start seeds the app's anew. It goes on when the server is restarted, or logins would be alike.
        [random = std::make_shared<std::mt19937_64>()] { return (*random)(); });
    return server;
}

static PerRun<server::WatchedTransport*> line; // none before the app is opened

static void Reach(bool isThere)
{
    hasNetwork = isThere;
    if (*line)
        (*line)->SetReachable(isThere);
}
static const Driver::Setting networkSetting { "network", true, Reach };
static const Driver::Word network { "network", Reach };

// Scripts begin with a child that has been shown around, so that they need not wait for it each time.
static bool isNew;
static const Driver::Setting isNewSetting { "isNew", false, [](bool value) { isNew = value; } };

static void ShowAround(const std::string& machine)
{
    if (!isNew)
        LoginPage::openFirstQuestions = nullptr;
    EternalAppObject::Instance->isGuast = !isNew; // His parents were told to bind a phone.
    static std::set<std::string> known;
    if (isNew || !known.insert(machine).second)
        return;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_LOGIN_C2S);
    msg.mutable_requestlogin()->set_logintype(protocol::LOGIN_BY_GUEST);
    msg.mutable_requestlogin()->set_machinecode(machine);
    const std::string token = TheServer().Ask(msg).requestlogin().token();
    msg = MessageProcessor::Request(protocol::REPORT_USER_ACTION_C2S);
    msg.set_token(token);
    for (const auto action : { protocol::ACTION_TASK_GUIDE, protocol::ACTION_HOME_MARK, protocol::ACTION_MARK_SUCCESS,
             protocol::ACTION_FREE_GUIDE, protocol::ACTION_TRAINING_CAMP_GUIDE }) {
        protocol::ActionStatus& status = *msg.mutable_reportuseraction()->add_actions();
        status.mutable_action()->set_type(action);
        status.set_finish(true);
    }
    TheServer().Ask(msg);
    for (const char* seen :
        { "FirstGuideObjGameTaskListNode", "FirstSignIntipe", "MainPageObjTipeKoop", "DressUpNodeGuide" })
        Preferences::SetText(seen, "yes");
}

// start { hasAgreed = true }: the parents have agreed to earlier agreements.
static bool hasAgreed;
static const Driver::Setting hasAgreedSetting { "hasAgreed", false, [](bool value) { hasAgreed = value; } };

static void OpenApp(const std::string& page)
{
    static int devices = 0;
    const std::string name = device.empty() ? "device" + std::to_string(++devices) : device;
    Folders::SetData(HomeFolder() + "/" + name);
    setenv("XDG_PICTURES_DIR", (HomeFolder() + "/" + name + "/album").c_str(), true); // not the developer's own
    // The server knows it by the same id each time.
    if (const auto written = WriteFile(Folders::Data() + "/device", MiscUtils::GetMd5Hash(name)); !written)
        throw std::runtime_error(written.error().text);
    MiscUtils::networkState = [] { return hasNetwork; };
    Screen::isQuitting = false;
    auto transport = std::make_unique<server::WatchedTransport>(TheServer());
    line = transport.get();
    (*line)->SetReachable(hasNetwork);
    Transport::Use(std::move(transport));
    OSSUtils::store = { .accessKeyId = "app", .accessKeySecret = "drive" };
    SpeechRecognition::service = { "app", NetWorkConfigUtils::isServerInside ? "" : "development" };
    if (!page.empty())
        EternalAppObject::firstPage = page;
    EternalAppObject::Create();
    ShowAround(MiscUtils::GetDeviceUniqueIdentifier());
    if (hasAgreed)
        Preferences::SetInt(RuntimeTool::consentKey, 0);
}
static const Driver::Opener app { "", OpenApp };
static const Driver::Opener page { "page", OpenApp };

// The last line that the server has shown to a person.
static const Driver::Word console { "console", [] { return serverSays.empty() ? std::string() : serverSays.back(); } };
// sent("REPORT_GAME_SETTLE_C2S"): how often the app has asked this since the start
static const Driver::Word sent { "sent",
    [](std::string message) {
        const int id = IdOf(message);
        if (!id || !*line)
            throw std::invalid_argument(id ? "the app is not running" : "there is no message " + message);
        return int(std::ranges::count((*line)->sent, id, [](const auto& msg) { return int(msg.protoid()); }));
    } };
// All that it has asked, secrets masked
static std::vector<std::string> Requests()
{
    std::vector<std::string> all;
    for (const auto& msg : *line ? (*line)->sent : std::vector<protocol::Msg_C2S>())
        all.push_back(ToLog(msg));
    return all;
}
static const Driver::Word requests { "requests", Requests };

// traces("Anna"): the files of all devices and of their server that hold these bytes, or have them in their names
static std::vector<std::string> Traces(const std::string& text)
{
    std::vector<std::string> found;
    for (const auto& file : std::filesystem::recursive_directory_iterator(HomeFolder()))
        if (const Path name = file.path(); file.is_regular_file()) {
            const Result<std::string> bytes = ReadFile(name);
            if (name.find(text) != name.npos || (bytes && bytes->find(text) != bytes->npos))
                found.push_back(name.substr(HomeFolder().size()));
        }
    std::ranges::sort(found);
    return found;
}
static const Driver::Word traces { "traces", Traces };

// pieces("coming"): content comes piece by piece, as in a page, and none of it is here yet; else "lost" or "here"
static void SetPieces(const std::string& state)
{
    using enum BundleManager::Coming;
    const BundleManager::Coming now = state == "here" ? Here : state == "lost" ? Lost : UnderWay;
    BundleManager::bring = [now](std::string_view) { return now; };
}
static const Driver::Word pieces { "pieces", SetPieces };

static const Driver::Word hasQuit { "has_quit", [] { return Screen::isQuitting; } };
// What the app asked of the phone: "Tool.OpenUrl(https://…)"
static const Driver::Word phone { "phone", [] { return Native::Calls(); } };
// allow(false): the person refuses each permission that the app asks for; allow(true): has changed it in the settings.
static bool isAllowing = true;
static const Driver::Word allow { "allow", [](bool isSo) { isAllowing = isSo; } };
// start { apps = { "Wechat", "QQ", "Apple" } }: which other ways to sign in the phone has. It has
// a gallery, too: phone_answers("NativePhotosTool", "GetTakeImagePath", file)
static const Driver::Setting apps { "apps", std::vector<std::string>(),
    [](const std::vector<std::string>& names) {
        isAllowing = true;
        Native::phone = [names, asked = std::set<int>()](std::string_view, std::string_view method,
                            const Native::Values& values) mutable -> Native::Value {
            if (method == "SetRequestPermission") {
                const auto& wanted = std::get<std::vector<int>>(values.at(0));
                asked.insert(wanted.begin(), wanted.end());
                Native::Answer(std::get<std::string>(values.at(1)), std::get<std::string>(values.at(2)));
                return true;
            }
            if (method == "HasPermission")
                return isAllowing && asked.contains(std::get<int>(values.at(0)));
            if (method == "OpenUrl" || method == "showGallery")
                return true; // not this machine's browser; a gallery
            for (const std::string& name : names)
                if (method == "Is" + name + "Installed" || method == "Has" + name || method == "isOn" + name)
                    return true;
            return {};
        };
    } };
// start { sharePage = "https://share.invalid" }: there is a web page that shows what is shared
static const Driver::Setting sharePage { "sharePage", std::string(),
    [](const std::string& address) { NetWorkConfigUtils::hosts.share = address; } };
// start { agreements = "https://agreements.invalid", website = "https://website.invalid", serviceWechat = "pellavo" }:
// the agreements have a web site, the app itself, too, and partners somebody to write to
static const Driver::Setting agreements { "agreements", std::string(),
    [](const std::string& address) { NetWorkConfigUtils::hosts.agreements = address; } };
static const Driver::Setting website { "website", std::string(),
    [](const std::string& address) { NetWorkConfigUtils::hosts.website = address; } };
static const Driver::Setting serviceWechat { "serviceWechat", std::string(),
    [](const std::string& name) { ThirdPartySdkManager::ids.serviceWechat = name; } };
// start { isServerInside = true }: as the app is handed out: nothing leaves the device, and nobody understands speech
static const Driver::Setting isServerInside { "isServerInside", false,
    [](bool isSo) { NetWorkConfigUtils::isServerInside = isSo; } };
// phone_answers("ThirdPartySdkManager", "WechatLoginCallback", '{"openid": "anna"}'): what it says later
static const Driver::Word phoneAnswers { "phone_answers",
    [](std::string object, std::string method, std::optional<std::string> text) {
        Native::Answer(object, method, text.value_or(""));
    } };

// trouble("LostAnswer", "REPORT_GAME_SETTLE_C2S", 1): goes wrong with the next one; trouble() ends all troubles.
// "upload": a file for the public folders; "file": one that is fetched
static const Driver::Word trouble { "trouble",
    [](std::optional<std::string> kind, std::optional<std::string> message, std::optional<int> times) {
        server::Troubles& troubles = TheServer().GetTroubles();
        if (!kind)
            return troubles.Clear();
        constexpr std::string_view kinds[] = { "Late", "LostRequest", "LostAnswer", "CutAnswer", "Garbage", "Refused",
            "EmptyAnswer", "Repeated" };
        const auto found = std::ranges::find(kinds, *kind);
        if (found == std::end(kinds))
            throw std::invalid_argument("there is no trouble " + *kind);
        troubles.Add({ .kind = server::Trouble::Kind(found - kinds),
            .message = !message        ? 0
                : *message == "upload" ? server::Trouble::upload
                : *message == "file"   ? server::Trouble::file
                                       : IdOf(*message),
            .times = times.value_or(std::numeric_limits<int>::max()),
            .seconds = 5 });
    } };

// hears("Pear."): what recordings are understood as from now on; with a code it is the message of an error. Without a
// network the server is left out.
static void Hears(std::string text, std::optional<std::string> code)
{
    *SpeechRecognition::fed = hasNetwork ? std::nullopt : std::optional(text);
    TheServer().Hear(text, code.value_or(""));
}
static const Driver::Word hears { "hears", Hears };

// Whether a finger anywhere on the screen would do something; the lights of a wait take taps, but do nothing.
static bool CanTap()
{
    const Vec2 half = Scene::CanvasSize() / 2;
    for (float y = -half.y + 20; y < half.y; y += 40)
        for (float x = -half.x + 20; x < half.x; x += 40)
            if (const Ref<Object> taker = Input::TakerAt({ x, y }, Input::Way::Tap);
                taker && !taker->Find<LoadingPnl>())
                return true;
    return false;
}
static const Driver::Word canTap { "can_tap", CanTap };

// ---- What the server has to say of the app itself ----

// release("9.0.0", true, "1. …"): there is a newer app, and whether one must have it. release() ends it.
static const Driver::Word release { "release",
    [](std::optional<std::string> version, std::optional<bool> isForced, std::optional<std::string> notes) {
        TheServer().Restart([&](server::Facts& facts) {
            facts.release = {};
            facts.release.version = version.value_or("");
            facts.release.isForced = isForced.value_or(false);
            facts.release.notes = notes.value_or("");
        });
    } };

// rest('[{"type":"1","value":"…"}]'): the server rests and tells why. rest() ends it.
static void Rest(std::optional<std::string> notice)
{
    TheServer().Restart([&](server::Facts& facts) { facts.notice = notice.value_or(""); });
}
static const Driver::Word rest { "rest", Rest };

// offer("tivora_app/apk/9.0.0/loc_own.apk", "…"): a file that the server has from now on
static void Offer(const std::string& path, const std::string& bytes)
{
    if (const auto written = WriteFile(HomeFolder() + "/offered/" + path, bytes); !written)
        throw std::runtime_error(written.error().text);
}
static const Driver::Word offer { "offer", Offer };

// publish("uiresources/node/new", "…"): newer content, with this bundle beside those published before
static void Publish(std::string name, std::string bytes)
{
    static int last = 0;
    static std::map<std::string, std::string> changed;
    changed[name] = bytes;
    const Path packaged = GlobalVariableUtils::StreamingBundleFolderPath() + "Bundle.txt";
    const Json brought = *Json::Parse(*ReadFile(packaged));
    Json files { Json::Array() };
    for (const Json& file : brought["files"].Rows())
        if (!changed.contains(file["file"].Text()))
            files.Add(file);
    const std::string own = MiscUtils::GetInstalledVersion(),
                      folder = "tivora_app/client_source/Android/" + own + "/own/";
    for (const auto& [file, text] : changed) {
        Json entry { Json::Object() };
        entry.Set("file", file);
        entry.Set("md5", MiscUtils::GetMd5Hash(text));
        entry.Set("fileLength", std::to_string(text.size()));
        files.Add(entry);
        Offer(folder + file, text);
    }
    Json list { Json::Object() };
    list.Set("version", own.substr(0, own.rfind('.') + 1) + std::to_string(++last));
    list.Set("files", files);
    Offer(folder + "Bundle.txt", list.Write());
}
static const Driver::Word publish { "publish", Publish };
