#include "pages/rewards/BoxGift.h"
#include "framework/EternalAppObject.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/rewards/BoxNode.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(BoxGift, Component)
COMPONENT(BoxGiftItem, Component)
COMPONENT(BoxTaskItem, Component)

void BoxGift::Created()
{
    icon->SetSprite(BundleManager::GetSprite(id, *EternalAppObject::commonIconAb));
    UiEventListener::Get(object, "ButtonClick")->onClick.Add<&BoxGift::Click>(this);
}

void BoxGift::Click(Ref<Object> tapped)
{
    HOTFIX(tapped);
    boxNode->SetShowIcon(id);
    boxNode->Highlight(this);
}

void BoxGiftItem::Init(Sprite picture, std::string_view name)
{
    HOTFIX(picture, name);
    icon->SetSprite(picture);
    text->SetText(name);
}

void BoxGiftItem::PlayAnim()
{
    HOTFIX();
    ShowAnim->PlayAll();
}

// ---- Coin tasks ----

void BoxTaskItem::Created()
{
    UiEventListener::Get(Type1, "ButtonClick")->onClick.Add(this, [this](Ref<Object>) { boxNode->GoTo(TaskId); });
    UiEventListener::Get(Type2, "ButtonClick")->onClick.Add<&BoxTaskItem::GetGift>(this);
}

void BoxTaskItem::Init(const protocol::UserBlindBoxesTask& task)
{
    HOTFIX(task);
    TaskId = task.taskid();
    constexpr int invitation = 1001; // The other tasks say in the template what is to be done.
    if (TaskId == invitation)
        progress->SetText("当前邀请：" + task.invitenum());
    LockyNum->SetText("获得幸运币" + task.getrewards());
    Type1->SetActive(task.taskstatus() == protocol::UNFINISHED);
    Type2->SetActive(task.taskstatus() == protocol::FINISHED);
    Type3->SetActive(task.taskstatus() == protocol::GET_REWORDS);
    if (!std::exchange(isAsked, false) || task.taskstatus() != protocol::GET_REWORDS)
        return;
    TipManager::OpenTip(TipType::AlertTip, "领取成功");
    boxNode->SendUser();
}

// The list of tasks tells whether the coins came, also when the answer was lost.
void BoxTaskItem::GetGift(Ref<Object> tapped)
{
    HOTFIX(tapped);
    isAsked = true;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_USER_BLIND_BOXES_TASK_FINISH_GET_REWARDS_C2S);
    msg.mutable_requestuserblindboxestaskfinishgetrewards()->set_taskid(TaskId);
    MessageProcessor::Await(
        boxNode, msg, [room = boxNode](const protocol::Msg_S2C&) { room->Send(); }, [room = boxNode] { room->Send(); },
        { .how = Asking::Once });
}
