#include "utils/Program.h"
#include "utils/Files.h"
#include <emscripten/emscripten.h>

const Path& ProgramFolder()
{
    static const Path folder = "/app"; // where the page lays its files
    return folder;
}

std::string StackText()
{
    char names[4000] {};
    emscripten_get_callstack(EM_LOG_JS_STACK, names, sizeof names);
    return names;
}
