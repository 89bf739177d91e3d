#include "content/HotFix.h"
#include "stage/Driver.h"
#include "tools/packer/Pack.h"

// What scripts take from the project

// publish("commonresources/hotfix", signed(text)): a module of replaced methods, as docs/modules.md tells
static const Driver::Word sign { "signed", [](std::string module) {
                                    return WriteHotFix({ module, "1 module.lua" }, packer::PackOptions().key);
                                } };

static const Driver::Word projectFile { "project_file",
    [](std::string name) { return *ReadFile(packer::ProjectFolder() + "/" + name); } };
