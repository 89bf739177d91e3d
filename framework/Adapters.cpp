#include "framework/Adapters.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"

COMPONENT(PageAdapter, Page)
COMPONENT(NodeAdapter, Node)

// How a module opens screens, its own ones too
static const HotModule::Word openPage { "PageManager.OpenPage",
    [](std::string name) { return PageManager::Instance->OpenPage(name); } };
static const HotModule::Word openNode { "NodeManager.OpenNode",
    [](std::string name) { return NodeManager::OpenNode(name); } };
