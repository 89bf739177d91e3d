/*
 * Packs a project again whenever its folders change, on a thread of its own. The thread packs once
 * to learn the folders, waits for inotify, lets a burst of writes settle, packs, and hands over
 * what was made or went wrong. ShowChanges puts this to use in the running app: mistakes go to the
 * log, and pictures and templates are refreshed on the main thread.
 */
#include "tools/packer/Watch.h"
#include "stage/Log.h"
#include "stage/Sprite.h"
#include "stage/Template.h"
#include "utils/Command.h"
#include "utils/Loom.h"
#include <filesystem>
#include <fmt/format.h>
#include <poll.h>
#include <set>
#include <sys/inotify.h>
#include <unistd.h>

namespace packer {
static constexpr int lookEvery = 100, quiet = 20; // Milliseconds; an editor writes a file in several steps.

// All folders with content, also those that were added since the last time.
static void Listen(int events, const PackOptions& options, const std::vector<Bundle>& bundles)
{
    // For a/b/c.txt these are a/b and a, so a new folder beside b is noticed too. Adding a folder
    // that is already watched gives no second watch.
    std::set<Path> folders;
    for (const Bundle& bundle : bundles)
        for (const Path& source : bundle.sources)
            for (std::filesystem::path folder = source; folder.has_parent_path();)
                folders.insert(folder = folder.parent_path());
    for (const Path& folder : folders)
        inotify_add_watch(events, (options.project + "/" + folder).c_str(),
            IN_CLOSE_WRITE | IN_MOVED_TO | IN_MOVED_FROM | IN_DELETE | IN_CREATE);
}

static bool HasChange(int events, int milliseconds)
{
    // What the events say is thrown away; Pack finds out by itself what changed.
    char read_[4096];
    pollfd waiting { events, POLLIN, 0 };
    return poll(&waiting, 1, milliseconds) > 0 && read(events, read_, sizeof read_) > 0;
}

Watch::Watch(PackOptions options, Heard onChange)
    : thread([options = std::move(options), onChange = std::move(onChange)](std::stop_token end) {
        const int events = inotify_init1(IN_CLOEXEC);
        Listen(events, options, Pack(options).bundles);
        while (!end.stop_requested()) {
            // The wait is short so that the thread soon sees a request to stop: the jthread's
            // destructor waits for it.
            if (!HasChange(events, lookEvery))
                continue;
            while (HasChange(events, quiet)) { }
            // Edits made during this stay in inotify's queue and lead to another round.
            const Packed packed = Pack(options);
            Listen(events, options, packed.bundles);
            if (!packed.made.empty() || !packed.mistakes.empty())
                onChange(packed);
        }
        close(events);
    })
{
}

std::unique_ptr<Watch> Watch::ShowChanges()
{
    if (!std::filesystem::exists(ProjectFolder() + "/content/tokens.json"))
        return nullptr; // The app was installed: there is nothing to edit, and its bundles are all that it has.
    // Checking templates would put their objects into the running app's scene.
    return std::make_unique<Watch>(PackOptions { .checksTemplates = false }, [](const Packed& packed) {
        for (const auto& [file, line, text] : packed.mistakes)
            WriteLog(LogKind::Error, fmt::format("{}:{}: {}", file, line, text));
        Loom::QueueOnMainThread([] {
            Album::Refresh();
            Template::Refresh();
        });
    });
}
// The comma lets a static's initialiser set besideApp, before main begins.
static const bool isOffered = (
    besideApp = [] { return std::shared_ptr<void>(Watch::ShowChanges()); }, true);
}
