#include "pages/wardrobe/HeadExchangeNode.h"
#include "framework/PageManager.h"
#include "pages/home/MainPage.h"
#include "pages/home/TrainPanl.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"

COMPONENT(HeadExchangeNode, DressUpNode)

void HeadExchangeNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    Node::Close(isActiveClose);
    if (PageManager::Instance->IsCurrentPage<MainPage>())
        PageManager::Instance->GetPage<MainPage>()->trainPanl->RefreshAnim();
}

void HeadExchangeNode::BindListen()
{
    HOTFIX();
    ListenToUser();
    UiEventListener::Get(goldObj, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        goldObj->Find<CommonAnimationNew>()->PlayScale(0);
    });
}
