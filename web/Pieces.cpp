// The page fetches the app's bundles when they are wanted (page/page.js).
#include "framework/BundleManager.h"
#include "stage/Assets.h"
#include <emscripten/em_js.h>
#include <emscripten/emscripten.h>

// clang-format off
EM_JS(int, BringFolder, (const char* folder), { return bring(UTF8ToString(folder)); });
// clang-format on

static const Filler pieces(BundleManager::bring, [](std::string_view folder) {
    const int state = BringFolder(folder.empty() ? "" : ("bundles/Android/" + LowerName(folder)).c_str());
    return state > 0 ? BundleManager::Coming::Here
        : state == 0 ? BundleManager::Coming::UnderWay
                     : BundleManager::Coming::Lost;
});
