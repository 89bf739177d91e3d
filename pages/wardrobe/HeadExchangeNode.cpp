#include "pages/wardrobe/HeadExchangeNode.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"

COMPONENT(HeadExchangeNode, DressUpNode)

void HeadExchangeNode::BindListen()
{
    HOTFIX();
    ListenToUser();
    UiEventListener::Get(goldObj, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        goldObj->Find<CommonAnimationNew>()->PlayScale(0);
    });
}
