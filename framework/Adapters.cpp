#include "framework/Adapters.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"

COMPONENT(PageAdapter, Page)
COMPONENT(NodeAdapter, Node)

// How a module opens screens, its own ones too. What is left out is as C++ has it.

using Folder = std::optional<std::string>;
using Choice = std::optional<bool>;

static Ref<Node> OpenNode(
    std::string name, Folder folder, Choice isAutoPlayEnter, Choice isCloseLastNode, Choice isAddToRecord)
{
    return NodeManager::OpenNode(name, folder ? *folder : NodeManager::DefaultNodeDirectoryPath,
        isAutoPlayEnter.value_or(true), isCloseLastNode.value_or(false), isAddToRecord.value_or(true));
}

// From the page's own folder, else from the common one
static Ref<Node> OpenNodeOfPage(
    Ref<Page> page, std::string name, Choice isAutoPlayEnter, Choice isCloseLastNode, Choice isAddToRecord)
{
    const bool closesLast = isCloseLastNode.value_or(true);
    const Ref<Node> own = OpenNode(name, page->Folder() + "/Prefab", isAutoPlayEnter, closesLast, isAddToRecord);
    return own ? own : OpenNode(name, {}, isAutoPlayEnter, closesLast, isAddToRecord);
}

static const HotModule::Word screens[] = {
    { "PageManager.OpenPage", [](std::string name) { return PageManager::Instance->OpenPage(name); } },
    { "PageManager.OpenPageLoad", [](std::string name) { return PageManager::Instance->OpenPage(name); } },
    { "PageManager.OpenPageWithLoading",
        [](std::string name, Choice isEnter, Choice isShowContent) {
            PageManager::openWithLoading(name, isEnter.value_or(true), isShowContent.value_or(true));
        } },
    { "Page.OpenNode", OpenNodeOfPage },
    { "Page.OpenFloatNode",
        [](Ref<Page> page, std::string name) { return OpenNodeOfPage(page, name, true, false, false); } },
    { "NodeManager.OpenNode", OpenNode },
    { "NodeManager.OpenFloatNode",
        [](std::string name, Folder folder) { return OpenNode(name, folder, true, false, false); } },
    { "NodeManager.GetNode", [](std::string name) { return NodeManager::GetNode(name); } },
    { "NodeManager.CloseNode",
        [](std::string name, Choice isActiveClose) { NodeManager::CloseNode(name, isActiveClose.value_or(true)); } },
};
