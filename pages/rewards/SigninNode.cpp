#include "pages/rewards/SigninNode.h"
#include "account/NewGuideManager.h"
#include "account/UserInfoModel.h"
#include "framework/AudioManager.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/MultilingualManager.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/home/MainPage.h"
#include "pages/home/TrainPanl.h"
#include "stage/HotFix.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include "widgets/UiEventListener.h"
#include <charconv>
#include <fmt/format.h>

COMPONENT(SigninNode, Node)
COMPONENT(SignFinishPanl, SecondaryWindow)

constexpr float patience = 3; // Nobody waits longer, whatever the network does.

// The very first sign-in is a step of the way on which a new child is led.
static bool IsLed(const char* until)
{
    return Preferences::Has("FirstGuideObjGameTaskListNode") && !Preferences::Has(until);
}

void SigninNode::Init()
{
    HOTFIX();
    Node::Init();
    signinJson = GetJsonData("SignGiftConfig");
    BtnClick();
    InitBaseInfo();
    InitListInfo();
    SecondaryWindow::onClose.Add<&SigninNode::OnTaken>(this);
}

void SigninNode::Open()
{
    HOTFIX();
    Node::Open();
    RequestPageStatusC2SSignin();
    SetWayOut(!IsLed("FirstSignIntipe"));
    mFirstSignIn->SetActive(false);
}

void SigninNode::SetWayOut(bool isOpen)
{
    btnClose->SetActive(isOpen);
    isRespondDeviceKeyboard = isOpen;
    if (!isOpen)
        AfterReal(patience, [this] { SetWayOut(true); });
}

void SigninNode::BtnClick()
{
    HOTFIX();
    UiEventListener::Get(signinBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        if (!enableSignDay || !knowsOwned || isSigning) // Nobody knows yet which day it is, or what it gives.
            return TipManager::OpenTip(TipType::SimpleTip, "TRY_AGAIN");
        isSigning = true;
        signinBtn->Find<Button>()->SetEnabled(false);                           // Small fingers tap twice.
        MessageProcessor::StopWaiting(this, protocol::REQUEST_PAGE_STATUS_C2S); // It would tell of the time before.
        MessageProcessor::Await(this, MessageProcessor::Request(protocol::REQUEST_USER_SIGNIN_C2S), nullptr,
            [this] { RequestPageStatusC2SSignin(); }, { .how = Asking::Once });
    });
}

// ---- The days ----

void SigninNode::InitBaseInfo()
{
    HOTFIX();
    if (!signinJson)
        return;
    for (const Json& row : signinJson->Rows()) {
        const std::string count = row.TryGetString("GiftCount", "");
        SigninModal& day = signinModals.emplace_back(SigninModal {
            row.TryGetInt("DayIndex", -1), row.TryGetInt("GiftType", -1), row.TryGetString("GiftId", "") });
        std::from_chars(count.data(), count.data() + count.size(), day.giftCount);
    }
}

void SigninNode::InitListInfo()
{
    HOTFIX();
    if (int(signinModals.size()) != signContents->ChildCount())
        return FrameworkNecessaryUtils::Log("The number of tables and the number of child objects are inconsistent!");
    for (const SigninModal& day : signinModals) {
        Object& one = signContents->ChildAt(int(items.size()));
        one.name = std::to_string(day.dayIndex);
        items.push_back(one.Find<SigninItem>());
        items.back()->InitData(day);
    }
}

void SigninNode::PayOut(const std::vector<int>& owned)
{
    HOTFIX(owned);
    constexpr int gold = 1;
    for (size_t i = 0; i < items.size(); ++i) {
        SigninModal day = items[i]->signinModal;
        if (day.giftType == gold || !std::ranges::count(owned, std::atoi(day.giftId.c_str())))
            continue;
        // A signed day may have given the thing itself. But what was owned before is paid out in each later week, too.
        const std::string paid = fmt::format("{}SignedForCoins{}", *Session::userId, day.dayIndex);
        if (day.dayIndex > finishSignDay)
            Preferences::SetInt(paid, 1);
        else if (!Preferences::Has(paid))
            continue;
        day.giftType = gold;
        day.giftId.clear();
        day.giftCount = signinJson->Rows()[i].TryGetInt("GoldIfOwned", 0);
        items[i]->InitData(day);
    }
}

void SigninNode::RequestPageStatusC2SSignin()
{
    HOTFIX();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_PAGE_STATUS_C2S);
    msg.mutable_requestpagestatus()->set_page(protocol::SIGN_PAGE);
    MessageProcessor::Await(this, msg, nullptr,
        [this] {
            SetBtnStatus(false);
            SetWayOut(true);
            TipManager::OpenTip(TipType::SimpleTip, "TRY_AGAIN");
        },
        { .how = Asking::UntilAnswered });
}

void SigninNode::RequestPageStatusS2C(const protocol::Msg_S2C& msg)
{
    HOTFIX(msg);
    if (!msg.requestpagestatus().has_sps())
        return;
    const protocol::SignPageStatus& status = msg.requestpagestatus().sps();
    if (std::exchange(isSigning, false) && status.finishsignday() == status.enablesignday())
        return SigninSuccess(); // The answer was lost, not the request.
    finishSignDay = status.finishsignday();
    enableSignDay = status.enablesignday();
    InitItemStatus(finishSignDay, enableSignDay);
    if (knowsOwned)
        return;
    MessageProcessor::Hear<&SigninNode::HearOwned>(this, protocol::REQUEST_FINISH_BUY_SKU_S2C);
    MessageProcessor::Await(this, MessageProcessor::Request(protocol::REQUEST_FINISH_BUY_SKU_C2S), nullptr, nullptr,
        { .how = Asking::UntilAnswered });
}

void SigninNode::HearOwned(const protocol::Msg_S2C& answer)
{
    knowsOwned = true;
    PayOut({ answer.requestfinishbuysku().skuid().begin(), answer.requestfinishbuysku().skuid().end() });
    InitItemStatus(finishSignDay, enableSignDay);
}

void SigninNode::InitItemStatus(int finishDayNum, int enableDayNum)
{
    HOTFIX(finishDayNum, enableDayNum);
    SetBtnStatus(finishDayNum == enableDayNum);
    for (const Ref<SigninItem>& item : items)
        item->SetStatus(finishDayNum, enableDayNum);
}

void SigninNode::SetBtnStatus(bool isFinish)
{
    HOTFIX(isFinish);
    signinBtn->SetActive(!isFinish);
    signinBtn->Find<Button>()->SetEnabled(true);
    finishiSigninBtn->SetActive(isFinish);
    happy->SetActive(!isFinish);
    cheering->SetActive(isFinish);
    if (!isFinish)
        return;
    SetWayOut(true);
    if (const Ref<MainPage> home = PageManager::Instance->GetPage<MainPage>())
        home->EndGuide(); // Its tip leads here.
}

Ref<SigninItem> SigninNode::CurDaySigninItem(int enableDayNum)
{
    HOTFIX(enableDayNum);
    const auto today =
        std::ranges::find(items, enableDayNum, [](const Ref<SigninItem>& item) { return item->dayIndex; });
    return today != items.end() ? *today : items.empty() ? nullptr : items.back();
}

// ---- Signing ----

// It is never simply sent again: the server may have signed already. What became of it stands in the page's status.
void SigninNode::OnSignedIn(const protocol::CommonResult_S2C& result)
{
    HOTFIX(result);
    if (!result.success()) {
        SetWayOut(true);
        return RequestPageStatusC2SSignin();
    }
    isSigning = false;
    if (enableSignDay && signinBtn->IsActive()) // Else it is known already.
        SigninSuccess();
}

void SigninNode::SigninSuccess()
{
    HOTFIX();
    NewGuideManager::Instance().SendMessageUserAction(protocol::ACTION_HOME_MARK);
    SetBtnStatus(true);
    if (signinModals.empty())
        return;
    const Ref<SigninItem> today = CurDaySigninItem(enableSignDay);
    if (today) // Else there are not as many rows as cards.
        today->SetStatus(finishSignDay + 1, enableSignDay);
    const auto row = std::ranges::find(signinModals, enableSignDay, &SigninModal::dayIndex);
    const SigninModal day = today ? today->signinModal : row == signinModals.end() ? signinModals.back() : *row;
    if (day.giftType == 1)
        UserInfoModel::Instance().AddGoldNum(day.giftCount);
    SetFinishPanlInfo(day);
    const Ref<MainPage> home = PageManager::Instance->GetPage<MainPage>();
    if (finishSignDay + 1 >= 7 && home && home->signPageStatus) {
        home->signPageStatus->set_finishsignday(7);
        home->trainPanl->SetSignBtnStatus();
    }
}

void SigninNode::SetFinishPanlInfo(const SigninModal& day)
{
    HOTFIX(day);
    if (IsLed("PlayerSign")) {
        AudioManager::Instance()->StopMusic();
        AudioManager::Instance()->PlayTempSound("80000800121");
        mFirstSignIn->SetActive(true);
    }
    signFinishPanl->SetActive(true);
    AudioManager::Instance()->PlaySound("SignSuccess");
    constexpr std::string_view texts[] = { "", "获得金币+{0}", "获得头像+{0}", "获得套装+{0}", "获得场景背景+{0}" };
    const std::string_view text = day.giftType > 0 && day.giftType < std::ssize(texts) ? texts[day.giftType] : "";
    getTxt->SetText(fmt::format(fmt::runtime(MultilingualManager::GetTextDescribeFromId(text)), day.giftCount));
    SetIcon(day);
}

void SigninNode::SetIcon(const SigninModal& day)
{
    HOTFIX(day);
    if (day.giftType < 1 || day.giftType > 4)
        return;
    const bool isGrandFinal = day.giftId == "100018";
    lastAward->SetActive(isGrandFinal);
    awartIcon->object->SetActive(!isGrandFinal);
    if (day.giftType == 1) {
        awartIcon->SetSprite(day.dayIndex == 4 ? littleGoldAwardIcon
                : day.dayIndex == 6            ? boxGoldAwardIcon
                                               : goldAwardIcon);
        return;
    }
    const auto own = std::ranges::find_if(
        awartSprite, [&](const Sprite& sprite) { return sprite.Name().ends_with("/" + day.giftId); });
    awartIcon->SetSprite(own != awartSprite.end() ? *own : RuntimeTool::GetInteriorHeadSprite(day.giftId));
}

void SigninNode::OnTaken()
{
    if (!signFinishPanl->IsShown())
        return;
    Preferences::SetText("PlayerSign", "playsign");
    Preferences::SetText("FirstSignIntipe", "NewGuideIntipe");
    NewGuideManager::Instance().SendMessageUserAction(protocol::ACTION_MARK_SUCCESS);
    Close(true);
    if (const Ref<MainPage> home = PageManager::Instance->GetPage<MainPage>())
        home->SetSignAcess();
}

// ---- What the server says ----

static Ref<SigninNode> Opened() { return NodeManager::GetNode<SigninNode>(); }

static void OnStatus(const protocol::Msg_S2C& msg)
{
    if (const Ref<SigninNode> node = Opened())
        node->RequestPageStatusS2C(msg);
}
static const MessageProcessor::Arrival status { protocol::REQUEST_PAGE_STATUS_S2C, OnStatus };

static const MessageProcessor::Result signedIn { protocol::REQUEST_USER_SIGNIN_C2S,
    [](const protocol::CommonResult_S2C& result) {
        if (const Ref<SigninNode> node = Opened())
            node->OnSignedIn(result);
    } };
