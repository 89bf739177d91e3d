#include "pages/about/SDKDirectoryNode.h"

COMPONENT(SDKDirectoryNode, Node)
