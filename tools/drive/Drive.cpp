#include "content/Pack.h"
#include "stage/Assets.h"
#include "stage/Driver.h"
#include "utils/Command.h"
#include <cstdio>

static int Drive(std::span<char*> arguments)
{
    if (arguments.size() != 1) {
        std::fprintf(stderr, "./run drive FILE.lua; docs/drive.md tells how to write one\n");
        return 2;
    }
    Assets::showsMissing = true;
    Assets::UseFolder(packer::PackedFolder());
    return Driver::Run(arguments[0]);
}
static const Command drive { "drive", "FILE.lua  plays the app by a script", Drive };
