/*
 * A bare node whose Init hands over to Node::Init.
 */
#include "pages/new/NewNode.h"

COMPONENT(NewNode, Node)

void NewNode::Init()
{
    HOTFIX();
    Node::Init();
}
