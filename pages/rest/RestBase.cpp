#include "pages/rest/RestBase.h"
#include "pages/rest/RestRootNode.h"

COMPONENT(RestBase, Component)

void RestBase::Init(int restType, int id, int restChildId)
{
    HOTFIX(restType, id, restChildId);
    this->restType = restType;
    this->id = id;
    this->restChildId = restChildId;
}
