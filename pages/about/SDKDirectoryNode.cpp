#include "pages/about/SDKDirectoryNode.h"
#include "framework/MultilingualManager.h"

COMPONENT(SDKDirectoryNode, Node)

// Who runs a service, only the app's owner can tell.
void SDKDirectoryNode::Init()
{
    HOTFIX();
    Node::Init();
    for (const Ref<Label>& label : object->FindAllBelow<Label>(Object::WithHidden))
        label->SetText(MultilingualManager::Complete(label->Text()));
}

void SDKDirectoryNode::Open()
{
    HOTFIX();
    object->SetActive(true);
}

void SDKDirectoryNode::IntoOutLine()
{
    HOTFIX();
    Open();
}
