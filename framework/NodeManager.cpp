#include "framework/NodeManager.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/PageManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "net/OfflineManager.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Script.h"
#include "widgets/UISwitchAnimation.h"

Ref<Node> NodeManager::OpenNode(std::string_view nodePath, std::string_view directoryPath, bool isAutoPlayEnter,
    bool isCloseLastNode, bool isAddToRecord)
{
    HOTFIX_STATIC(nodePath, directoryPath, isAutoPlayEnter, isCloseLastNode, isAddToRecord);
    const bool isOffline = OfflineManager::Instance()->IsOffline();
    if (isOffline && !RuntimeTool::GetOfflineNode(nodePath)) {
        TipManager::OpenTip(TipType::SimpleTip, "30012000490");
        return nullptr;
    }
    const Ref<Node> node = CreateNode(nodePath, directoryPath);
    if (!node)
        return nullptr;
    if (node->animationMian && node->animationMian->isSwitchAnimPlaying && node->object->IsShown())
        return node;

    node->object->SetIndex(-1);
    if (isOffline)
        node->IntoOutLine();
    else
        node->IntoOnline();
    if (!node || !node->object->IsShown())
        return node;

    const auto finish = [=] { CloseLastNodeAndRefreshData(isCloseLastNode, node, *currentNode, isAddToRecord); };
    if (isAutoPlayEnter)
        node->PlayAnimation(true, finish);
    else
        finish();
    return node;
}

void NodeManager::CloseLastNodeAndRefreshData(
    bool isCloseLastNode, Ref<Node> newNode, Ref<Node> lastNode, bool isAddToRecord)
{
    HOTFIX_STATIC(isCloseLastNode, newNode, lastNode, isAddToRecord);
    if (isCloseLastNode && lastNode)
        lastNode->Close(false);
    if (isAddToRecord)
        RefreshHistory(newNode);
    *currentNode = newNode;
}

Ref<Node> NodeManager::CreateNode(std::string_view nodePath, std::string_view directoryPath)
{
    HOTFIX_STATIC(nodePath, directoryPath);
    if (nodePath.empty())
        return nullptr;
    if (const Ref<Node> node = GetNode(nodePath))
        return node;

    const std::string name(FrameworkNecessaryUtils::NameOf(nodePath));
    const std::string folder = std::string(directoryPath) + "/" + std::string(nodePath);
    const auto [made, sprites] = FrameworkNecessaryUtils::MakeScreen(folder, name, infoOf<Node>);
    if (!made)
        return nullptr;
    FrameworkNecessaryUtils::AttachAndReset(made, PageManager::Instance->currentPage->object);
    const Ref<Node> node = made->Find<Node>();
    if (!node) {
        FrameworkNecessaryUtils::Log("找不到预制体上包含的Node组件: " + name);
        made->Destroy();
        return nullptr;
    }
    node->SetSpriteAB(sprites);
    node->nodePath = nodePath;
    node->directoryPath = directoryPath;
    try {
        node->Init();
    } catch (...) { // Such as a screen about something that was not chosen
        LogCaught(node.Get());
        made->Destroy();
        TipManager::OpenTip(TipType::SimpleTip, "CANNOT_OPEN");
        return nullptr;
    }
    return node;
}

Ref<Node> NodeManager::GetNode(std::string_view nodeName)
{
    HOTFIX_STATIC(nodeName);
    if (const size_t comma = nodeName.find(','); comma != nodeName.npos)
        nodeName.remove_prefix(comma + 1);
    const std::string_view name = FrameworkNecessaryUtils::NameOf(nodeName);
    if (name.empty())
        return nullptr;
    for (const Ref<Node>& node : PageManager::Instance->object->FindAllBelow<Node>(Object::WithHidden))
        if (node->object->name == name && !node->IsClosing())
            return node;
    return nullptr;
}

Ref<Node> NodeManager::GetLastNode(bool includeInactive, bool isContainSelf)
{
    HOTFIX_STATIC(includeInactive, isContainSelf);
    std::vector<Ref<Node>> nodes =
        PageManager::Instance->object->FindAllBelow<Node>(includeInactive ? Object::WithHidden : Object::WithoutHidden);
    std::erase_if(nodes, [](const Ref<Node>& node) { return node->IsClosing(); });
    size_t count = nodes.size();
    if (count && !isContainSelf && nodes.back() == *currentNode)
        --count;
    return count ? nodes[count - 1] : nullptr;
}

void NodeManager::CloseNode(std::string_view nodeName, bool isActiveClose)
{
    HOTFIX_STATIC(nodeName, isActiveClose);
    if (const Ref<Node> node = GetNode(nodeName))
        node->Close(isActiveClose);
}

void NodeManager::RefreshHistory(Ref<Node> node) { nodeHistory->push_back(node); }
void NodeManager::ClearNodeHistory() { nodeHistory->clear(); }

void NodeManager::DontDestroyAtChangePage(Ref<Node> node)
{
    HOTFIX_STATIC(node);
    node->object->SetParent(PageManager::Instance->object, true);
}

CALLS(NodeManager::currentNode, NodeManager::nodeHistory, NodeManager::GetLastNode, NodeManager::RefreshHistory,
    NodeManager::ClearNodeHistory, NodeManager::DontDestroyAtChangePage, NodeManager::CreateNode,
    NodeManager::CloseLastNodeAndRefreshData)
