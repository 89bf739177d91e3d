#pragma once
#include "content/Table.h"
#include "tools/packer/Content.h"
#include <map>
#include <set>

namespace packer {
// What there is to refer to.
struct Inventory {
    std::map<std::string, std::string, std::less<>> texts; // by their ids
    std::map<std::string, std::string> games;              // by the ability that they train: "4,9,11"
    std::set<std::string> pictures;       // in lower case, with their sheet: "commonresources/sprite/gameability/l_10"
    std::map<std::string, Bundle> tables; // by their names in lower case
};
Inventory TakeInventory(const Path& project, const std::vector<Bundle>& bundles);

// All rows of a table's files, as JSON; of a text file its lines, with "|" between them.
std::string PackTable(const Path& project, const Bundle& bundle, const Inventory& inventory, Mistakes& mistakes);
}
