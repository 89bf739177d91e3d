#pragma once
#include "framework/Node.h"
#include "framework/Page.h"

// Opens nodes by their class or name, plays their enter and exit animations, and knows which one is current.
struct NodeManager {
    static inline PerRun<std::vector<Ref<Node>>> nodeHistory; // oldest first
    static inline PerRun<Ref<Node>> currentNode;              // changes when the enter animation has ended
    static constexpr std::string_view DefaultNodeDirectoryPath = "UIResources/Node";

    static Ref<Node> OpenNode(std::string_view nodePath, std::string_view directoryPath = DefaultNodeDirectoryPath,
        bool isAutoPlayEnter = true, bool isCloseLastNode = false, bool isAddToRecord = true);
    template <class T> static Ref<T> OpenNode(bool isAutoPlayEnter = true, bool isCloseLastNode = false,
        bool isAddToRecord = true, std::string_view directoryPath = DefaultNodeDirectoryPath)
    {
        return As<T>(OpenNode(infoOf<T>.name, directoryPath, isAutoPlayEnter, isCloseLastNode, isAddToRecord));
    }
    // Over the current one, which stays; it is not in the history.
    static Ref<Node> OpenFloatNode(std::string_view nodePath, std::string_view directoryPath = DefaultNodeDirectoryPath)
    {
        return OpenNode(nodePath, directoryPath, true, false, false);
    }
    template <class T> static Ref<T> OpenFloatNode(std::string_view directoryPath = DefaultNodeDirectoryPath)
    {
        return OpenNode<T>(true, false, false, directoryPath);
    }

    static Ref<Node> GetNode(std::string_view nodeName); // hidden ones too
    template <class T> static Ref<T> GetNode() { return As<T>(GetNode(infoOf<T>.name)); }
    static Ref<Node> GetLastNode(bool includeInactive = true, bool isContainSelf = true);
    static void CloseNode(std::string_view nodeName, bool isActiveClose = true);
    template <class T> static void CloseNode(bool isActiveClose = true) { CloseNode(infoOf<T>.name, isActiveClose); }

    static void RefreshHistory(Ref<Node> node);
    static void ClearNodeHistory();
    static void DontDestroyAtChangePage(Ref<Node> node);

    // The steps of OpenNode: a node, hidden, or the one that is there; and what follows its enter animation
    static Ref<Node> CreateNode(std::string_view nodePath, std::string_view directoryPath = DefaultNodeDirectoryPath);
    static void CloseLastNodeAndRefreshData(
        bool isCloseLastNode, Ref<Node> newNode, Ref<Node> lastNode, bool isAddToRecord);

private:
    template <class T> static Ref<T> As(Ref<Node> node) // none: its template has another class
    {
        return node && node->Info().Is(infoOf<T>) ? static_cast<T*>(node.Get()) : nullptr;
    }
};

template <class T> Ref<T> Page::OpenNode(bool isAutoPlayEnter, bool isCloseLastNode, bool isAddToRecord)
{
    if (const Ref<T> own =
            NodeManager::OpenNode<T>(isAutoPlayEnter, isCloseLastNode, isAddToRecord, resourceDirectory + "/Prefab"))
        return own;
    return NodeManager::OpenNode<T>(isAutoPlayEnter, isCloseLastNode, isAddToRecord);
}

template <class T> Ref<T> Page::OpenFloatNode()
{
    if (const Ref<T> own = NodeManager::OpenFloatNode<T>(resourceDirectory + "/Prefab"))
        return own;
    return NodeManager::OpenFloatNode<T>();
}
