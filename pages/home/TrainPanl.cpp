/*
 * Fills the training tab with the child's data, the tasks of the day, a recommended survey and the
 * buttons to other screens. SendRequest asks for the page status; the answer goes through the
 * pageStatus handler, which keeps a part in MainPage, to RequestPageStatusS2C, which shows it and
 * stores it for the next start. The big button runs through LateTaskModelBtnClick, Upload and
 * StartTask, and ends in a tip, a guest sign-in, an upload or the task list. Where the list has to
 * wait, MainPage::isClickTaskUpLoad carries the wish over to MainPage::OnUserInfo.
 */
#include "pages/home/TrainPanl.h"
#include "account/DressedFigure.h"
#include "account/LoginNode.h"
#include "account/NewGuideManager.h"
#include "account/UserInfoModel.h"
#include "content/Table.h"
#include "framework/AudioManager.h"
#include "framework/BundleManager.h"
#include "framework/CommonConfigManager.h"
#include "framework/DataManager.h"
#include "framework/DisplayTexts.h"
#include "framework/EternalAppObject.h"
#include "framework/Invitation.h"
#include "framework/NodeManager.h"
#include "framework/OutLineGameManager.h"
#include "framework/PageManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "games/framework/TaskLists.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OfflineManager.h"
#include "net/ServerTimeManager.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "pages/abilities/AbilityItem.h"
#include "pages/home/MainPage.h"
#include "pages/plan/GameMoreListNode.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Scene.h"
#include "utils/LogUtils.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/PanelScrollRect.h"
#include "widgets/SafeAreaMoveDown.h"
#include "widgets/UiEventListener.h"

COMPONENT(TrainPanl, Component)

static Ref<MainPage> Home() { return PageManager::Instance->GetPage<MainPage>(); }

// The user's id is part of the key, so that one account is not shown the stored state of another
// on the same device.
static std::string LastStatus() { return *Session::userId + "HomeStatus"; }

void TrainPanl::Started()
{
    HOTFIX();
    BindButtons();
    BindListen();
    GetConfig();
    // All has its place before the server has answered, also without a network.
    if (protocol::Msg_S2C last; FromJson(Preferences::GetText(LastStatus()), last))
        RequestPageStatusS2C(last);
    // What is known already is shown by hand, since the listener added next hears only of later
    // changes.
    RefreshOrInitSimpleInfo(UserInfoModel::Instance().simple);
    UserInfoModel::Instance().userSimpleInfoChange.Add<&TrainPanl::RefreshOrInitSimpleInfo>(this);
    Swing();
    SafeAreaMoveDown::MoveDownUI(moveDownObjects, 44);

    // The size of the head is set before the layout is forced, so that the layout reckons with it.
    // Only then do the listeners follow, so what the layout moves is not taken for a swipe by the
    // child.
    Update();
    Layout::Now(object);
    rectCenter->onItemChanged.Add<&TrainPanl::Change>(this);
    for (const Ref<Toggle>& tab : tabs)
        tab->onChange.Add<&TrainPanl::TabSelect>(this);

    const Doors::Door bind = Doors::Node("BindWQNode");
    const UserInfoModel& user = UserInfoModel::Instance();
    // On the first day there is enough to see. Whether the user is new says only the first answer, which may get lost.
    const bool isFirstDay =
        user.simple.IsNewUser || MiscUtils::MomentOf(user.other.registeredTime) >= ServerTimeManager::Today();
    const bool isKnownGuest = user.other.isGuest && !isFirstDay;
    const bool isElsewhereToo = !NetWorkConfigUtils::isServerInside; // Else the account would not outlive this phone.
    // The exchange stands last, so the flag is set only when all other conditions hold and the
    // question is really asked. Once set, it keeps the question from coming again with a new
    // panel.
    if (bind && isElsewhereToo && isKnownGuest && !std::exchange(EternalAppObject::Instance->isGuast, true))
        AskToBind(bind);
}

struct Recommended {
    FIELDS(gameId, childId, drawId)
    int gameId = 0, childId = 0, drawId = 0; // a game, a track of the rest room, a picture to paint
};
static const Table recommendations { "HomePageRecommendation", ColumnsOf<Recommended>() };

void TrainPanl::GetConfig()
{
    HOTFIX();
    // The three lists run in parallel: the same index in each belongs to the same row. Clearing
    // them first keeps a second call from appending the rows again.
    GameIds.clear(), musicIds.clear(), drawLvs.clear();
    // A missing table is no error here: it is read as an empty Json.
    const std::optional<Json> table = BundleManager::GetCommonJsonData("HomePageRecommendation", "CommonResources");
    for (const Recommended& row : RowsOf<Recommended>(table.value_or(Json()))) {
        GameIds.push_back(row.gameId);
        musicIds.push_back(row.childId);
        drawLvs.push_back(row.drawId);
    }
}

// A longer screen shows more of the scene above and below; the figure stays on its ground.
void TrainPanl::Update()
{
    HOTFIX();
    // Half of what the canvas has beyond 1920, and never less than 0. A height of 2340 gives 210.
    const float now = std::max(0.f, (Scene::CanvasSize().y - 1920) / 2);
    // Only the difference to the last value is added, since Size already contains that one. Going
    // from 2340 back to 1920 adds 0 - 210 and restores the first height.
    if (now != longer)
        head->SetSize(head->Size() + Vec2 { 0, now - std::exchange(longer, now) });
}

// The child holds the phone: it hears whom this is for, and the golden button leads it on to its games.
void TrainPanl::AskToBind(const Doors::Door& bind)
{
    // The door is copied, because the answer comes after this method has returned and the
    // reference may be gone by then.
    const auto bindWhenTapped = [bind] {
        if (!TipManager::Instance()->GetCurrentShowTip()) // The back key closes the question, and answers nothing.
            bind();
    };
    TipManager::OpenTip(
        TipType::ChooseTip, "为了您的账号安全，请绑定第三方账号哦", 0, nullptr, bindWhenTapped, "稍后再说", "立即绑定");
    AudioManager::PlayCommon("80000800SignIphone");
}

void TrainPanl::Swing() // 亮亮 breathes.
{
    ScaleTo(figure, Vec3 { 1, 1.025f, 1 }, 1.3f).With(Ease::Breath).Swing();
}

void TrainPanl::Disabled()
{
    if (!rectCenter || !tabs[0])
        return; // The page ends.
    ShowToday();
}

void TrainPanl::ShowToday()
{
    HOTFIX();
    tabs[0]->Set(true);
    // If the first tab is set already, setting it may report no change, so the page is centred
    // here as well and not left to TabSelect.
    rectCenter->SetCenter(rectCenter->GetFirstItem(), false);
}

// ---- The child ----

void TrainPanl::RefreshOrInitSimpleInfo(const SimpleUserInfoModel& info)
{
    HOTFIX(info);
    // Without a picture for this avatar the one shown before stays.
    if (const Sprite head = RuntimeTool::GetHeadIcon(info.avatar); head)
        ShowHeadSprite(head);
    nickName->SetText(RuntimeTool::ReduceNickNameToLength(info.nick, 13));
    AgeText->object->SetActive(!info.nick.empty()); // Nothing is known of the child before the first network.
    // Any other age type than 3 to 6 is shown as 7 to 10.
    AgeText->SetText(info.ageType == protocol::AGE_TYPE_3_6 ? "3-6岁" : "7-10岁");
    // The abilities depend on the age, which may have changed with this data.
    ShowAbilities();
}

void TrainPanl::ShowHeadSprite(Sprite head)
{
    HOTFIX(head);
    headImage->SetSprite(std::move(head));
}

void TrainPanl::ClickTran(protocol::TrainingCampEnum camp)
{
    HOTFIX(camp);
    GameMoreListNode::OpenNode(camp);
}

void TrainPanl::ShowAbilities()
{
    const std::vector<AbilityData*> all = DataManager::Instance().AbilitiesInOrder(UserInfoModel::Instance().Age());
    for (size_t i = 0; i < abilityItems.size(); ++i) {
        // Places without an ability are hidden: with 6 places and 4 abilities, the last two. The
        // check below then keeps the index inside the list. Abilities beyond the number of places
        // are not shown.
        abilityItems[i]->object->SetActive(i < all.size());
        if (i >= all.size())
            continue;
        abilityItems[i]->data = all[i];
        abilityItems[i]->Init();
        // The items appear one after another: the first at once, the fourth after 0.12 seconds.
        abilityItems[i]->anim->scaleAnimationList[0].delayTime = 0.04f * float(i);
    }
}

// ---- Ways to other screens ----

void TrainPanl::BindButtons()
{
    HOTFIX();
    // Ties a button to a door, and hides the button when the door is empty, so a screen that is
    // not there leaves no dead button. On a tap the guide ends and pending starts are dropped
    // before the door opens, else they could come up over the new screen.
    const auto leads = [this](Ref<Object> button, Doors::Door door) {
        button->SetActive(bool(door));
        if (door)
            UiEventListener::Get(button, "ButtonClick")->onClick.Set(this, [door](Ref<Object>) {
                Home()->EndGuide();
                Home()->GoElsewhere();
                door();
            });
    };
    leads(tempSigninBtn, Doors::Node("SigninNode"));
    leads(boxBtn, Doors::Node("BoxNode"));
    leads(showHeadBtn, Doors::Node("DressUpNode"));
    leads(TestBtn, Doors::Node("DeepEvaluationNode", true));
    leads(ListenBtn, Doors::meditation.Get());
    leads(vadioBtn, Doors::film.Get());
    leads(drawBtn, Doors::drawing.Get());
    leads(reportBtn, Doors::contentReport.Get());
    const Ref<Toggle> test = Home()->testTab;
    // While the test tab is hidden an empty door is passed, which hides this button, too.
    // Otherwise it sets the toggle, and MainPage switches the tab as after a tap on it.
    leads(GoTest, test->object->IsActive() ? [test] { test->Set(true); } : Doors::Door());
    // Asked beforehand, because an empty door would make leads hide the child's picture itself.
    if (const Doors::Door bind = Doors::Node("BindWQNode"))
        leads(headImage->object, bind);
    // This opens no screen, so it does without leads: the guide stays and nothing pending is
    // dropped.
    UiEventListener::Get(DressBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        figure->Find<DressedFigure>()->AnimPlay();
    });
    leads(taskModelBtn, [this] { Start(LateTaskModelBtnClick()); });

    leads(tranBtn1, [this] { ClickTran(protocol::TRAINING_CAMP_ABILITY_MEMORY); });
    leads(tranBtn2, [this] { ClickTran(protocol::TRAINING_CAMP_ABILITY_FOCUS); });
    leads(tranBtn3, [this] { ClickTran(protocol::TRAINING_CAMP_ABILITY_LOGIC); });
}

// ---- Three pages beside each other ----

void TrainPanl::TabSelect(bool isOn)
{
    HOTFIX(isOn);
    // Choosing the last page counts as a tap on a button of the page and ends the guide.
    if (isOn && tabs.back()->IsSet())
        Home()->EndGuide();
    const auto chosen = std::ranges::find_if(tabs, [](const Ref<Toggle>& tab) { return tab->IsSet(); });
    // The position of the tab is used as the index of the page, so tabs and the children of the
    // content must have the same order.
    if (isOn && chosen != tabs.end())
        rectCenter->SetCenter(&rectCenter->content->ChildAt(int(chosen - tabs.begin())), true);
}

void TrainPanl::Change(Ref<Object> page)
{
    HOTFIX(page);
    // A page without a tab makes at() throw. Setting the tab can lead back into TabSelect, which
    // then centres the page that has just come to the middle.
    tabs.at(page->Index())->Set(true);
}

void TrainPanl::RefreshAnim()
{
    HOTFIX();
    for (const Ref<AbilityItem>& item : abilityItems)
        item->anim->PlayScale(0);
}

// ---- The child's state on the home page ----

void TrainPanl::SendRequest()
{
    HOTFIX();
    // The sign page is asked for until an answer names a day above 0. After that it is left alone
    // until MainPage empties the status, as it does when the network or the app comes back.
    if (const Ref<MainPage> home = Home(); !home->signPageStatus || home->signPageStatus->enablesignday() <= 0)
        RequestPageStatusC2STrainPanl(protocol::SIGN_PAGE);
    // The home state changes with each game played, so it is requested without a condition.
    RequestPageStatusC2STrainPanl(protocol::PAGE_HOME);
}

void TrainPanl::RequestPageStatusC2STrainPanl(protocol::Page page)
{
    HOTFIX(page);
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_PAGE_STATUS_C2S);
    msg.mutable_requestpagestatus()->set_page(page);
    MessageProcessor::SendHttpMessage(msg);
}

static const MessageProcessor::Arrival pageStatus { protocol::REQUEST_PAGE_STATUS_S2C,
    [](const protocol::Msg_S2C& msg) {
        const Ref<MainPage> home = Home();
        // The answer may arrive when the page is gone.
        if (!home)
            return;
        // The home part and the sign part are separate, and an answer need not have both. Each is
        // taken over only if present, so one does not wipe out the other.
        if (msg.requestpagestatus().has_hps())
            home->sumTaskDay = msg.requestpagestatus().hps().sumtaskday();
        if (msg.requestpagestatus().has_sps()) {
            // Stored before SetSignBtnStatus is called, so that the new status can be read there.
            home->signPageStatus = std::make_unique<protocol::SignPageStatus>(msg.requestpagestatus().sps());
            home->trainPanl->SetSignBtnStatus();
        }
        home->trainPanl->RequestPageStatusS2C(msg);
        // Done only for a real answer. Started passes the stored one straight to
        // RequestPageStatusS2C, so an old state does not make a day go on.
        if (msg.requestpagestatus().has_hps())
            home->GoOnWith(msg.requestpagestatus().hps().task());
    } };

// Only a loaded module gives this method and the next four something to do. The calls to them
// still matter, as they mark the moments at which it can step in.
void TrainPanl::SetSignBtnStatus() { HOTFIX(); }
void TrainPanl::BindListen() { HOTFIX(); }
void TrainPanl::SetClickAnimStatus() { HOTFIX(); }
void TrainPanl::SendMessageRequestUserAction() { HOTFIX(); }
void TrainPanl::TaskGuide(bool isShown) { HOTFIX(isShown); }

void TrainPanl::SendMessageUserAction(protocol::ActionType actionType)
{
    HOTFIX(actionType);
    // The count is raised by one for the report: 0 is sent as "1".
    SingleGameManager::ReportAction(actionType, true, std::to_string(activeNums + 1));
}

static const Filler forced(NewGuideManager::taskGuide, [](bool isShown) {
    // The guide manager can call at a time when there is no home page, or none with its training
    // panel yet.
    if (const Ref<MainPage> home = Home(); home && home->trainPanl)
        home->trainPanl->TaskGuide(isShown);
});

void TrainPanl::RequestPageStatusS2C(const protocol::Msg_S2C& msg)
{
    HOTFIX(msg);
    const bool isKnown = UserInfoModel::Instance().SimpleUser().isfinishfirstdaytask();
    taskStartBtnTxt->SetText(isKnown ? "进入练习" : "免费体验");
    // Only an answer with the home part is stored. One about the sign page would otherwise replace
    // it, and the next start would have no tasks to show.
    if (msg.requestpagestatus().has_hps()) {
        InitTodayTask(msg.requestpagestatus().hps().task());
        Preferences::SetText(LastStatus(), ToJson(msg));
    }
    // If the home part is missing, protobuf returns an empty default here, so the test is simply
    // false.
    if (msg.requestpagestatus().hps().has_recommendsurvey())
        InitTodaySurvey(msg.requestpagestatus().hps().recommendsurvey());
}

void TrainPanl::InitTodayTask(const protocol::Task& told)
{
    HOTFIX(told);
    // CountKept works on a copy, which keeps its changes out of the message that
    // RequestPageStatusS2C stores afterwards.
    protocol::Task task = told;
    TaskLists::CountKept(task);
    // With more tasks than places nothing is changed, and the mismatch is logged. Fewer tasks are
    // normal, and the places left over are hidden.
    if (task.items_size() > int(taskItems.size()))
        return WriteLog(LogKind::Error, "任务数量不对等：" + std::to_string(task.items_size()));
    for (size_t i = 0; i < taskItems.size(); ++i) {
        taskItems[i]->SetActive(int(i) < task.items_size());
        if (int(i) >= task.items_size())
            continue;
        const protocol::TaskItem& item = task.items(int(i));
        taskItems[i]->Child("FinishImg")->SetActive(item.finish());
        taskItems[i]->Child("LockImg")->SetActive(item.lock());
        // Finished and locked come from the server, and what is neither can be played now. Of
        // three tasks, one finished, one open and one locked, only the second gets this mark.
        taskItems[i]->Child("NowImg")->SetActive(!item.finish() && !item.lock());
    }
}

void TrainPanl::InitTodaySurvey(const protocol::SurveyInfo& survey)
{
    HOTFIX(survey);
    const std::optional<Doors::Assessment> card = Doors::assessment(survey.surveyid());
    // A survey without a card in this app leaves the recommendation as it was.
    if (!card)
        return;
    testRecommendBtn->SetActive(true);
    testIcon->SetSprite(card->icon);
    testTitle->SetText(card->name);
    const int64_t count = survey.joinsurveynum();
    // A count of 0 that was really sent invites the child to be the first. If the field is missing
    // the number is unknown, and the text stays empty.
    testNum->SetText(count > 0           ? MiscUtils::NumToString(count) + "人已测试"
            : survey.has_joinsurveynum() ? "来当第一个吧"
                                         : "");
    // The way to open it is copied, since the card ends with this method and the tap comes later.
    UiEventListener::Get(testRecommendBtn)->onClick.Set(this, [open = card->open](Ref<Object>) {
        Home()->GoElsewhere();
        open();
    });
}

// ---- The big button ----

Routine TrainPanl::LateTaskModelBtnClick()
{
    HOTFIX_ROUTINE();
    WAIT(Seconds(0.2f));
    // Taps that follow too closely are dropped, measured from the last one that went through.
    // After one at 10.0 seconds, 11.5 is ignored and 12.0 counts. A dropped tap does not prolong
    // the pause.
    if (Clock::real - currDateTime < 2)
        co_return;
    currDateTime = Clock::real;
    Upload();
}

void TrainPanl::Upload()
{
    HOTFIX();
    LogUtils::Log("Channel渠道 :" + MiscUtils::GetChannel());
    // This comes before the check, so that the server is not asked while the app is still set to
    // stay offline.
    EndOfflineMode();
    // The answer comes later, perhaps after the panel has ended, so the reference is tested before
    // use.
    OfflineManager::Instance()->CheckServerStatus([panl = Ref(this)](bool isRunning) {
        if (panl)
            panl->StartTask(isRunning);
    });
}

// A small hand has chosen it, perhaps, and nobody would find the switch again.
void TrainPanl::EndOfflineMode()
{
    if (!*MiscUtils::staysOffline)
        return;
    // The switch is turned off before the network is asked for. If there is none, it is turned on
    // again, and the child's app stays in the mode it was in.
    OfflineManager::Instance()->StayOffline(false);
    if (MiscUtils::IsNetworkConnecting())
        NetWorkConfigUtils::GetSocketUrl();
    else
        OfflineManager::Instance()->StayOffline(true);
}

void TrainPanl::StartTask(bool isServerRunning)
{
    HOTFIX(isServerRunning);
    // The server check took time. With another tab chosen or a node open, neither a tip nor the
    // list may come up over it.
    if (Home()->defaultTabNum != MainPage::btnTr || NodeManager::GetLastNode(false))
        return; // The child has gone elsewhere meanwhile.
    if (!isServerRunning) {
        TipManager::OpenTip(TipType::AlertTip, "30001000110");
        return Invitation::InviteToTip("NoNetwork");
    }
    if (Session::token->empty() || !Preferences::Has("tk")) {
        // The list cannot open before the sign-in is done. The flag leaves that to
        // MainPage::OnUserInfo, which opens it when the user's data arrives.
        MainPage::isClickTaskUpLoad = true;
        TipManager::OpenTip(TipType::SimpleTip, "30013000640");
        if (const Ref<LoginNode> node = NodeManager::OpenNode<LoginNode>())
            node->VisitorLogin();
        return;
    }
    OutLineGameManager::Instance()->UploadingGameModel();
    if (OfflineManager::Instance()->IsNeedUpLoadOfflineData()) {
        // Set before the upload starts, because an upload that fails at once already reads the
        // flag in MainPage::EndUpload.
        MainPage::isClickTaskUpLoad = true;
        Home()->UploadOfflineData();
    } else {
        // Nothing has to be waited for, so the list opens at once. The flag is not set here, else
        // the answer to this request would open the list a second time.
        MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_INFO_C2S);
        Home()->OpenTaskList();
    }
}
