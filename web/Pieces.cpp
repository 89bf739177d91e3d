// The page fetches the app's bundles when they are wanted (page/page.js).
#include "framework/BundleManager.h"
#include "stage/Assets.h"
#include "utils/Hashes.h"
#include <emscripten/em_js.h>
#include <emscripten/emscripten.h>

// clang-format off
EM_JS(int, BringFolder, (const char* folder), { return bring(UTF8ToString(folder)); });
// clang-format on

// Whether these bytes are what the page's list of files means (lay.mjs signs them).
extern "C" EMSCRIPTEN_KEEPALIVE bool IsSigned(const char* bytes, int length, const char* sign)
{
    return MiscUtils::GetSha256Hash({ bytes, size_t(length) }).starts_with(sign);
}

static const Filler pieces(BundleManager::bring, [](std::string_view folder) {
    const int state = BringFolder(folder.empty() ? "" : ("bundles/Android/" + LowerName(folder)).c_str());
    return state > 0 ? BundleManager::Coming::Here
        : state == 0 ? BundleManager::Coming::UnderWay
                     : BundleManager::Coming::Lost;
});
