#include "pages/plan/GameTaskPrize.h"
#include "account/UserInfoModel.h"
#include "framework/AudioManager.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/Group.h"
#include "widgets/UiEventListener.h"

COMPONENT(GameTaskPrize, Component)

void GameTaskPrize::Started()
{
    HOTFIX();
    UiEventListener::Get(btnGet)->onClick.Set(this, [this](Ref<Object>) { Unpack(); });
    UiEventListener::Get(object)->onClick.Set(this, [this](Ref<Object>) { Collect(); });
    ca3->pointAnimationList[0].endAction.Set(this, [this] {
        count1->SetActive(false);
        count2->SetActive(true);
        After(0.5f, [this] { isCan = true; });
    });
    ca1->scaleAnimationList[1].endAction.Set(this, [this] {
        Close();
        object->SetActive(false);
        if (const auto then = std::exchange(action, nullptr))
            then();
    });
}

void GameTaskPrize::Open(std::function<void()> then, int day)
{
    HOTFIX(then, day);
    isCan = isPlay = isHave = false;
    prizeId = 0;
    action = std::move(then);
    count1->SetActive(true);
    count2->SetActive(false);
    ca3->object->SetAt({ 0, 133 });
    ca3->object->SetAngle(0);
    ca3->Find<Group>()->SetOpacity(1);
    icon->SetSprite(sps.at(day - 1));
    title->SetText(prizeName.at(day - 1));

    struct Worn {
        int day, item;
        bool isHead;
    };
    constexpr Worn worn[] = { { 1, 100014, false }, { 2, 100006, true }, { 3, 100013, false }, { 6, 100002, true } };
    if (const auto prize = std::ranges::find(worn, day, &Worn::day); prize != std::end(worn)) {
        isHead = prize->isHead;
        prizeId = prize->item;
        isHave = day != 1 || !UserInfoModel::Instance().SimpleUser().isfinishfirsttask();
    }
    object->SetActive(true);
    ca1->PlayScale(0);
    AudioManager::PlayCommon("TaskList_5");
    if (prizeId)
        MessageProcessor::Await(this, MessageProcessor::Request(protocol::REQUEST_FINISH_BUY_SKU_C2S),
            [this](const protocol::Msg_S2C& answer) {
                PayOut({ answer.requestfinishbuysku().skuid().begin(), answer.requestfinishbuysku().skuid().end() });
            },
            nullptr, { .how = Asking::UntilAnswered });
}

// The server gives nothing twice.
void GameTaskPrize::PayOut(const std::vector<int>& owned)
{
    HOTFIX(owned);
    if (isPlay || !std::ranges::count(owned, prizeId))
        return;
    prizeId = 0;
    isHave = false;
    icon->SetSprite(coins);
    title->SetText(coinsName);
}

void GameTaskPrize::Unpack()
{
    if (ca3->IsPlaying())
        return;
    AudioManager::PlayCommon("GiftOpen");
    ca2->Stop();
    ca3->PlayAll();
}

void GameTaskPrize::Collect()
{
    if (!isCan || std::exchange(isPlay, true))
        return;
    AudioManager::Instance()->PlayBeside(prizeId ? "SignSuccess" : "ConsumeGold"); // The others hold coins.
    ca1->PlayScale(1);
}

void GameTaskPrize::Close()
{
    HOTFIX();
    protocol::SimpleUserInfo& profile = UserInfoModel::Instance().SimpleUser();
    if (!isHave || !profile.has_userid())
        return;
    if (isHead) {
        profile.set_avatar("shop_avatar_" + std::to_string(prizeId));
    } else {
        bool wearsOne = false;
        for (protocol::DIY& one : *profile.mutable_diylist())
            if (one.diytype() == protocol::DIY_USER_SUIT) {
                one.set_value(std::to_string(prizeId));
                wearsOne = true;
            }
        if (!wearsOne) {
            protocol::DIY& suit = *profile.add_diylist();
            suit.set_diytype(protocol::DIY_USER_SUIT);
            suit.set_value(std::to_string(prizeId));
        }
    }
    // Only what is put on: it may have to wait, and the child be renamed on another device meanwhile.
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_RESET_USER_INFO_C2S);
    protocol::SimpleUserInfo& changed = *msg.mutable_requestresetuserinfo()->mutable_simpleinfo();
    if (isHead)
        changed.set_avatar(profile.avatar());
    else
        *changed.mutable_diylist() = profile.diylist();
    OfflineManager::Instance()->SendSafely("DayGift", msg);
}
