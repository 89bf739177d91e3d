#include "framework/Doors.h"
#include "framework/NodeManager.h"
#include "net/NetWorkConfigUtils.h"
#include "stage/Script.h"
#include <fmt/format.h>

Doors::Door Doors::Node(std::string_view name, bool isFloat)
{
    if (!BundleManager::Has(fmt::format("{0}/{1}/Prefab/{1}", NodeManager::DefaultNodeDirectoryPath, name)))
        return nullptr;
    return [name = std::string(name), isFloat] {
        if (isFloat)
            NodeManager::OpenFloatNode(name);
        else
            NodeManager::OpenNode(name);
    };
}

std::string Doors::SharePage()
{
    const std::string& page = NetWorkConfigUtils::hosts.share;
    return shareLink && page.starts_with("http") ? page : "";
}

CALLS(Doors::SharePage, Doors::Node)
