#include "framework/OpenAddress.h"
#include <emscripten/em_js.h>
#include <emscripten/emscripten.h>

// clang-format off
EM_JS(void, OpenBeside, (const char* address), { open(UTF8ToString(address), "_blank", "noopener"); });
// clang-format on

bool OpenAddress(const std::string& address)
{
    const bool isWeb = address.starts_with("https://") || address.starts_with("http://");
    if (isWeb)
        OpenBeside(address.c_str());
    return isWeb;
}
