#include "content/Pack.h"
#include "stage/Assets.h"
#include "stage/Driver.h"
#include "utils/Command.h"

static int Drive(std::span<char*> arguments)
{
    Assets::showsMissing = true;
    Assets::UseFolder(packer::PackedFolder());
    return arguments.empty() ? Driver::RunConsole() : Driver::Run(arguments[0]);
}
static const Command drive { "drive", "[FILE.lua]  plays the app by a script, or by what you type (docs/drive.md)",
    Drive };
