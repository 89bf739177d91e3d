#pragma once
#include "tools/packer/Tables.h"

namespace packer {

// "./panda" stands for a template's own picture, "use=./Tile" for the template beside it: the app gets their whole
// names.
std::string PackTemplate(const Path& project, const Bundle& bundle);

// Checks all templates by making their objects, and all that they name against what there is. Quick enough for each
// time, since one may use another. Only where no app runs beside it: the objects stand in the scene.
void CheckTemplates(const Path& project, const Path& packed, const std::vector<Bundle>& bundles,
    const Inventory& inventory, Mistakes& mistakes);
}
