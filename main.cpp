/*
 * Decides between the app and a named command: with no argument, or an option first, it opens the
 * app, else it looks the command up. OpenApp reads its options, claims the data folder, settles
 * which server to use, opens screen and sound, and then runs until the screen is done. The data
 * folder must be set before it is claimed and before the server's folder is derived from it. An
 * std::exception that reaches main is printed and gives exit code 1.
 */
#include "framework/EternalAppObject.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OSSUtils.h"
#include "net/SpeechRecognition.h"
#include "server/Server.h"
#include "stage/Random.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Sprite.h"
#include "stage/sdl/Audio.h"
#include "utils/Command.h"
#include "utils/Folders.h"
#include "utils/MiscUtils.h"
#include "utils/OnlyOne.h"
#include <cstdio>
#include <exception>
#include <malloc.h>
#include <random>

// The value after "--name"
static std::string Option(std::span<char*> arguments, std::string_view name, const char* otherwise = "")
{
    // A name in the last place has no value after it and is passed over. Of two equal names the
    // first counts.
    for (size_t i = 0; i + 1 < arguments.size(); ++i)
        if (arguments[i] == name)
            return arguments[i + 1];
    return otherwise;
}

static int OpenApp(std::span<char*> arguments)
{
    if (const std::string channel = Option(arguments, "--channel"); !channel.empty())
        MiscUtils::SetChannel(channel);
    if (const std::string folder = Option(arguments, "--data"); !folder.empty())
        Folders::SetData(folder);
    // Claimed for the folder in use, hence after --data. A second start on a claimed folder ends
    // with code 0, before it opens a server or a screen.
    if (!OnlyOne::Take(Folders::Data())) {
        std::printf("Pellavo is open already.\n");
        return 0;
    }
    Random::Seed(std::random_device()());

    std::unique_ptr<server::Server> server; // in this process, unless another one is named
    std::string address = Option(arguments, "--server", APP_SERVER);
    std::string uploadKey = Option(arguments, "--upload-key", APP_UPLOAD_KEY);
    // Neither --server nor APP_SERVER gave an address.
    if (address.empty()) {
        server::Server::Options options;
        options.folder = Folders::Data() + "/server";
        options.package = GlobalVariableUtils::StreamingBundleFolderPath();
        options.facts.isAtHome = true;
        // A new key at each start, in place of one from the options. The server and the store
        // below must hold the same one, so both variables are set here.
        options.uploadKey = uploadKey = std::to_string(std::random_device()()) + std::to_string(std::random_device()());
        Result<std::unique_ptr<server::Server>> started = server::Server::Start(options);
        if (started) {
            server = std::move(*started);
            address = server->Address();
        } else { // Such as a full disk: the child plays on as without a network.
            std::fprintf(stderr, "%s\n", started.error().text.c_str());
        }
        // Being connected means here that the server inside has started. A bool is captured, so
        // the function does not depend on the local pointer.
        MiscUtils::networkState = [hasServer = bool(server)] { return hasServer; };
        NetWorkConfigUtils::isServerInside = true;
    }
    // Still empty if the server inside did not start.
    if (!address.empty())
        NetWorkConfigUtils::UseServer(address);
    if (const std::string settings = Option(arguments, "--speech"); !settings.empty())
        SpeechRecognition::ReadSettings(settings);
    if (!uploadKey.empty())
        OSSUtils::store = { .accessKeyId = "app", .accessKeySecret = uploadKey };

    // 1 << 18 is 262144 bytes, or 256 KiB. glibc maps blocks from that size on by themselves, and
    // setting the value also stops it from raising the threshold on its own.
    mallopt(M_MMAP_THRESHOLD, 1 << 18); // Freed pictures go back to the system at once,
    mallopt(M_ARENA_MAX, 1);            // and threads that have little to keep share one room.
    Screen::Open({ .title = "Pellavo" });
    AudioDevice::Open();
    EternalAppObject::Create();
    if (const std::optional<Pixels> face = Sprite("Common/HeadIcon/common_default_head").Read())
        Screen::SetIcon(*face);
    // Held until OpenApp returns. It goes before server, which was declared earlier.
    const std::shared_ptr<void> beside = besideApp ? besideApp() : nullptr;
    Screen::Run();
    // The scene ends while sound and screen are still open, then these close in the reverse of
    // their opening.
    Scene::EndRun();
    AudioDevice::Close();
    Screen::Close();
    return 0;
}
static const Command app { "app",
    "[--channel NAME] [--data DIR] [--server ADDRESS [--upload-key KEY]] [--speech FILE]  the app", OpenApp };

int main(int count, char** words)
try {
    const std::span<char*> arguments(words + 1, size_t(count - 1));
    const std::string_view first = arguments.empty() ? "" : arguments[0];
    const bool isHelp = first == "help" || first == "--help" || first == "-h";
    // Help is ruled out first, as --help and -h begin with a dash too and would open the app.
    if (!isHelp && (first.empty() || first[0] == '-'))
        return OpenApp(arguments);
    if (const Command* command = Command::Find(first))
        return command->run(arguments.subspan(1));
    std::printf("./run          opens the app\n./run NAME …   where NAME is one of\n");
    Command::PrintAll();
    // An unknown name prints the same list as help but returns 2, so that a script can tell them
    // apart.
    return isHelp ? 0 : 2;
} catch (const std::exception& failure) { // such as: there is no screen to draw on
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
}
