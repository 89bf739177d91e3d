/*
 * Runs the child's home page: it opens the page at a wanted place, switches its tabs, and sends
 * the server what was played without a network. A caller leaves the place in pendingInterfaceType,
 * and Open hands it to Route and then clears it. Tab changes end in OpenTab, which makes a panel
 * on first use and slides it in against the one in defaultTabNum. The upload overlay goes at the
 * user's data, a failed upload, a tap or a time limit, and isClickTaskUpLoad remembers until then
 * whether the task list is wanted.
 */
#include "pages/home/MainPage.h"
#include "account/LoginPage.h"
#include "account/NewGuideManager.h"
#include "account/UserInfoModel.h"
#include "account/WidgetManager.h"
#include "framework/AudioManager.h"
#include "framework/CommonConfigManager.h"
#include "framework/DataManager.h"
#include "framework/Doors.h"
#include "framework/EternalAppObject.h"
#include "framework/NodeManager.h"
#include "framework/OutLineGameManager.h"
#include "framework/PageManager.h"
#include "framework/TipManager.h"
#include "games/framework/GameReadyNode.h"
#include "games/framework/SingleGameManager.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/SpeechRecognition.h"
#include "net/protocol/messages.pb.h"
#include "pages/assessments/TestPanel.h"
#include "pages/home/GameListPanl.h"
#include "pages/home/GuideTip.h"
#include "pages/home/TrainPanl.h"
#include "pages/parents/TimeLimit.h"
#include "pages/plan/GameMoreListNode.h"
#include "pages/plan/GameTaskListNode.h"
#include "pages/reports/ValueGuidanceNode.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Scene.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include "widgets/UiEventListener.h"

COMPONENT(MainPage, Page)

MainPage::MainPage() = default;
MainPage::~MainPage() = default;

static const Filler signedIn(
    LoginPage::openMainPage, [](bool isReLogin) { MainPage::OpenMainPage(InterfaceType::None, isReLogin); });

// Coming back from a game is no new sign-in, so false keeps the sign page status that is already
// known.
static const Filler leftGame(
    SingleGameManager::openMainPage, [](InterfaceType view) { MainPage::OpenMainPage(view, false); });

void MainPage::OpenMainPage(InterfaceType type, bool isReLogin)
{
    HOTFIX_STATIC(type, isReLogin);
    // This has to be stored before the page is opened, because Open reads it and resets it.
    pendingInterfaceType = type;
    if (type == InterfaceType::None || !PageManager::openWithLoading)
        PageManager::Instance->OpenPage<MainPage>();
    else
        PageManager::Instance->OpenPageWithLoading<MainPage>(false, false);
    // An empty status means unknown, and makes the next TrainPanl::SendRequest ask for the sign
    // page again.
    if (const Ref<MainPage> page = PageManager::Instance->GetPage<MainPage>(); page && isReLogin)
        page->signPageStatus = nullptr;
}

void MainPage::Init()
{
    HOTFIX();
    Page::Init();
    TimeLimitTimerNew::Instance()->Resume();
    PracticeWidth();
    // The name of the tab's object is also the name of its prefab, and OpenTab makes the panel by
    // the same name. Renaming the object hides the tab.
    for (const Ref<Toggle>& tab : { trainTab, gameTab, testTab, myTab })
        tab->object->SetActive(BundleManager::Has(resourceDirectory + "/Prefab/" + tab->object->name));
    toGame40->SetActive(Doors::game && SpeechRecognition::IsThere()
        && CommonConfigManager::GetValueByKey("GameConfig", "GameID", "40", "GameID"));

    // This finds trainPanl, which Open, OnNetwork and EndUpload use without a check. It runs
    // before the toggles have listeners, so it is called directly.
    OpenTrain(true);
    // The result itself does not say what it belongs to, so the request that was sent is looked
    // at, and other requests are passed over.
    MessageProcessor::Hear(this, protocol::COMMON_RESULT_S2C, [this](const auto&, const protocol::Msg_C2S& question) {
        if (!question.has_reportusertasksurveystatus())
            return;
        if (const Ref<GameTaskListNode> list = NodeManager::GetNode<GameTaskListNode>())
            list->RequestTask(list->nowDay + 1); // The assessment after this day was left out.
        else
            OpenTaskList();
    });
    UiEventListener::Get(toGame40, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        GoElsewhere();
        SingleGameManager::Instance().enterModalType = EnterModalType::PracticeEnter; // It leads back here.
        Doors::game(40);
        Preferences::SetText("First40", "First40");
    });
    trainTab->onChange.Add<&MainPage::OpenTrain>(this);
    gameTab->onChange.Add<&MainPage::OpenGameListPanl>(this);
    // A tap on the chosen tab changes no toggle, so the click is heard as well. The tap that
    // chooses the tab may raise both events in one frame, and chosenAt then keeps the click from
    // counting as a second tap that scrolls the list up.
    UiEventListener::Get(gameTab->object)->onClick.Add(this, [this](Ref<Object>) {
        if (chosenAt != Clock::frame)
            OpenGameListPanl(true);
    });
    testTab->onChange.Add<&MainPage::OpenTest>(this);
    UiEventListener::Get(testTab->object)->onClick.Add(this, [this](Ref<Object>) {
        if (chosenAt != Clock::frame)
            OpenTest(true);
    });
    myTab->onChange.Add<&MainPage::OpenMy>(this);
    OfflineManager::Instance()->onUploaded.Add<&MainPage::EndUpload>(this);
    UiEventListener::Get(UpLoadOfflineDataPanl)->onClick.Add(this, [this](Ref<Object>) {
        HideUpload(); // It goes on without being watched.
    });
    OfflineManager::Instance()->refreshOffline.Add<&MainPage::OnNetwork>(this);
    // Coming back to the app is handled like a change of the network. OnNetwork wants to know
    // whether the app is offline, hence the negation.
    Scene::onFocus.Add(this, [this](bool isBack) {
        if (isBack)
            OnNetwork(!MiscUtils::IsNetworkConnecting());
    });
}

void MainPage::PracticeWidth()
{
    HOTFIX();
    if (*EternalAppObject::canvasMatchMethod != 1)
        return;
    const Ref<Row> row = mBootom->Find<Row>();
    row->padding.left = row->padding.right = 25;
}

void MainPage::Open()
{
    HOTFIX();
    Page::Open();
    SetBackgroundSound();
    // Asked once, so that the decisions below agree even if the state changes meanwhile.
    const bool isOffline = OfflineManager::Instance()->IsOffline();
    if (!isOffline)
        SendNews();
    // Route needs the target and may itself write a new one, so the reset comes after it. Without
    // the reset the next plain opening of the page would lead to the same place again.
    Route();
    pendingInterfaceType = InterfaceType::None;
    trainPanl->SendRequest();
    if (!isOffline)
        WidgetManager::SendMessageRequestTrainingDate(); // The child may come from a game.
    if (!isOffline && !Session::token->empty()) // When the big button had to sign the child in first, it leads on.
        MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_INFO_C2S);
    // The page can be opened many times. Stopping the former routine keeps two guides from running
    // side by side.
    Component::Stop(guide);
    guide = Start(Guide());
    NewGuideManager::Instance().LateOpen();
}

// Back to where the game was started
void MainPage::Route()
{
    switch (*pendingInterfaceType) {
    case InterfaceType::TaskModalInterface:
        return GameTaskListNode::OpenTaskList();
    case InterfaceType::FreeModalInterface:
        // The flag is taken and cleared in one step, so a tutorial leads back to its task once. It
        // also ends the recursion: when ReopenTaskGame calls Route again, this branch is not
        // taken.
        if (std::exchange(SingleGameManager::Instance().IsTaskTeaching, false))
            return ReopenTaskGame();
        // No panel yet means that the games tab was not chosen since this page was made. Setting
        // the toggle runs OpenGameListPanl through its listener, and that fills gameListPanl for
        // the next line. A panel that exists is left as it is.
        if (!gameListPanl && Doors::lastFreeGame()) {
            gameTab->Set(true);
            gameListPanl->OpenGameListNode(true);
        }
        return;
    case InterfaceType::MoreTrain:
        if (const Doors::Door training = Doors::Node("MoreTrainNode", true))
            training();
        return;
    case InterfaceType::CampTrain:
        GameMoreListNode::OpenNode(SingleGameManager::Instance().trainingCampEnum);
        return;
    case InterfaceType::None:
        return;
    }
}

// After a tutorial that was opened before a game of a task: back before that game, over its list.
void MainPage::ReopenTaskGame()
{
    const SingleGameManager& games = SingleGameManager::Instance();
    pendingInterfaceType = games.TaskList();
    Route();
    // Offline the child gets the list alone, without the ready screen of the game.
    if (OfflineManager::Instance()->IsOffline())
        return;
    const AbilityData* ability = DataManager::Instance().curAbilityData;
    // Extra training is described by its ability, not by task items: an ability with the id "7"
    // passes an empty list and 7. The other entries pass their items and 0, and so does extra
    // training without an ability, though with no items.
    const bool isExtra = games.entryType == EntryType::MoreTrain;
    GameReadyNode::OpenGameReadyNode(games.gameId,
        games.entryType == EntryType::CampTrain ? protocol::GAME_MODE_TRAINING_CAMP_TASK : protocol::GAME_MODE_TASK,
        isExtra ? std::vector<protocol::TaskItem>() : games.taskItems, games.taskRecordId,
        isExtra && ability ? std::atoi(ability->id.c_str()) : 0);
}

void MainPage::OpenTaskList()
{
    HOTFIX();
    // The guidance gets the opening of the list as its argument. Only when it declines is the list
    // opened here.
    if (!ValueGuidanceNode::OpenWhenDue(GameTaskListNode::OpenTaskList))
        GameTaskListNode::OpenTaskList();
}

Routine MainPage::PlayMusic()
{
    const Ref<AudioManager> audio = AudioManager::Instance();
    WAIT(When([audio] { return !audio->IsTempSoundPlaying("TivoraSong"); })); // The greeting is a melody, too.
    // Asked after the wait, so muting during the greeting still counts.
    if (!audio->GetMusicMute())
        audio->PlayGameBgm();
}

void MainPage::SetBackgroundSound()
{
    HOTFIX();
    // A wait from an earlier opening is dropped, else both would start the music.
    Component::Stop(music);
    music = Start(PlayMusic());
}

// After a start without a network little is known of the child; while the app was away, it may have trained on another
// device.
void MainPage::OnNetwork(bool isOffline)
{
    HOTFIX(isOffline);
    if (isOffline || Session::token->empty())
        return;
    SendNews();
    MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_INFO_C2S);
    MessageProcessor::SendHttpMessage(protocol::REQUEST_TRAINING_REMINDER_C2S);
    // This must come before SendRequest, which asks for the sign page only while the status is
    // missing or has no day to sign.
    signPageStatus = nullptr; // It may be another day.
    trainPanl->SendRequest();
    if (gameListPanl)
        gameListPanl->RefreshServerData();
}

// ---- Tabs ----

bool MainPage::OpenTab(int tab, Ref<Toggle> toggle, bool isOn)
{
    // A toggle reports being switched off, too. Only the one switched on moves panels.
    if (!isOn)
        return false;
    if (!panls[tab]) {
        panls[tab] = OpenTemplate(toggle->object->name);
        SetTabNodeParent(panls[tab]);
    }
    // False tells the caller that the tab was chosen already, which OpenGameListPanl and OpenTest
    // take as the wish to go to the top.
    if (defaultTabNum == tab)
        return false;
    GoElsewhere();
    // The slide needs the old defaultTabNum, so it is updated only afterwards. From tab 1 to tab
    // 3, 1 < 3 holds and the new panel comes from the right.
    SetPanlAnim(panls[tab], defaultTabNum < tab);
    defaultTabNum = tab;
    chosenAt = Clock::frame;
    return true;
}

// To be called before another screen is opened: it drops a game start and a survey request that
// are still under way.
void MainPage::GoElsewhere()
{
    SingleGameManager::Instance().CancelStart();
    MessageProcessor::StopWaiting(this, protocol::REQUEST_SURVEY_DETAIL_C2S);
}

void MainPage::SetTabNodeParent(Ref<Object> panl)
{
    HOTFIX(panl);
    if (mFirstBox->object->IsActive()) {
        mFirstBox->object->SetActive(false);
        FreeWhenGuided();
    }
    panl->SetParent(panlParent);
}

void MainPage::SetPanlAnim(Ref<Object> next, bool isDirect)
{
    HOTFIX(next, isDirect);
    constexpr float seconds = 0.2f;
    next->SetActive(true);
    // 0 means that no tab was chosen before, so the first panel just appears.
    if (defaultTabNum == 0)
        return;
    const Vec2 way { isDirect ? *EternalAppObject::canvasWidth : -*EternalAppObject::canvasWidth, 0 };
    const Ref<Object> current = panls[defaultTabNum] == next ? nullptr : panls[defaultTabNum];
    Tween::StopAll(*next); // It may be on its way out, to be hidden at the end.
    // The start is reckoned from where the current panel is now. With a canvas 1080 wide and the
    // current one still at 300, the next begins at 1380. Both then travel 1380 in the same time,
    // to 0 and to -1080, and no gap opens between them.
    MoveTo(next, {}, seconds).InRealTime().From(current ? current->At() + way : way); // They touch, also on the way.
    if (!current) // Only a module lets the same one come once more.
        return;
    // The current panel may still be sliding in, and that movement would work against the one out.
    Tween::StopAll(*current);
    MoveTo(current, Vec2() - way, seconds).InRealTime().Then(this, [current] { current->SetActive(false); });
}

void MainPage::SetSign() { HOTFIX(); }
void MainPage::SendMessageRequestUserAction() { HOTFIX(); }
void MainPage::OpenPage(InterfaceType type, bool isReLogin) { HOTFIX(type, isReLogin); }

void MainPage::OpenTrain(bool isOn)
{
    HOTFIX(isOn);
    const bool isOther = OpenTab(btnTr, trainTab, isOn);
    // The first call comes from Init with true, so the panel exists here. The animation is
    // replayed only on a return to the tab, not when the panel has just been found.
    if (!trainPanl)
        trainPanl = panls[btnTr]->Find<TrainPanl>();
    else if (isOther)
        trainPanl->RefreshAnim();
    if (isOther && trainPanl)
        trainPanl->SetClickAnimStatus();
}

void MainPage::OpenGameListPanl(bool isOn)
{
    HOTFIX(isOn);
    const bool isOther = OpenTab(btnGame, gameTab, isOn);
    // Without isOn the panel may not have been made yet, and the lookup would go through an empty
    // reference.
    if (!gameListPanl && isOn)
        gameListPanl = panls[btnGame]->Find<GameListPanl>();
    if (isOn && !isOther && gameListPanl->IsFar())
        gameListPanl->ScrollToTop();
}

void MainPage::OpenTest(bool isOn)
{
    HOTFIX(isOn);
    const bool isOther = OpenTab(btnTest, testTab, isOn);
    if (!testPanel && isOn)
        testPanel = panls[btnTest]->Find<TestPanel>();
    if (isOn && !isOther && testPanel->IsFar())
        testPanel->PlayUp();
}

void MainPage::OpenMy(bool isOn)
{
    HOTFIX(isOn);
    OpenTab(btnMy, myTab, isOn);
}

void MainPage::Update()
{
    HOTFIX();
    // OpenTab sets defaultTabNum and the same call then finds the panel, so the panel is there
    // when this tab is the chosen one.
    if (defaultTabNum == btnGame)
        PlayGameListAnim(gameListPanl->IsFar());
    else if (defaultTabNum == btnTest)
        PlayTestListAnim(testPanel->IsFar());
}

void MainPage::PlayListAnim(const std::vector<Ref<Object>>& decorations, bool isFar)
{
    // The first decoration stands for all, so the list must not be empty. Scale 1 means shown; if
    // that already fits isFar, the flag is not touched. During the animation the scale lies
    // between 0 and 1, and the flag, shared by both tabs, stops a second start.
    if (isFar == (decorations[0]->Scale().x == 1) || std::exchange(listAnimIsPlay, true))
        return;
    for (const Ref<Object>& one : decorations)
        ScaleTo(one, isFar ? 1.f : 0.f, 0.2f).InRealTime();
    // As long as the scaling takes. If the list was scrolled back meanwhile, the next Update sees
    // the difference and starts the way back.
    AfterReal(0.2f, [this] { listAnimIsPlay = false; });
}

void MainPage::PlayGameListAnim(bool isFar)
{
    HOTFIX(isFar);
    PlayListAnim(GamelistAnim, isFar);
}

void MainPage::PlayTestListAnim(bool isFar)
{
    HOTFIX(isFar);
    PlayListAnim(TestlistAnim, isFar);
}

// ---- What was played without a network ----

// Nobody waits for it.
void MainPage::SendNews()
{
    HOTFIX();
    const bool hasHeard = UserInfoModel::logining || NewGuideManager::Instance().isGetMessage;
    // AskAll and the upload of the game models exclude each other, while the offline data below is
    // looked at in both cases.
    if (!hasHeard && !Session::token->empty()) // The app has started without the server.
        LoginPage::AskAll();
    else if (OutLineGameManager::Instance()->HasNews())
        OutLineGameManager::Instance()->UploadingGameModel();
    if (OfflineManager::Instance()->IsNeedUpLoadOfflineData())
        OfflineManager::Instance()->UploadOfflineData();
}

void MainPage::UploadOfflineData()
{
    HOTFIX();
    constexpr float patience = 3; // It goes on without being watched.
    UpLoadOfflineDataPanl->SetActive(true);
    // Running out of time counts as an answer, so a wanted task list still opens. The timer is
    // started before the upload, so that an upload that ends at once can stop it.
    uploadLimit = AfterReal(patience, [this] { OnUserInfo(); });
    OfflineManager::Instance()->UploadOfflineData();
}

void MainPage::EndUpload(bool isDone)
{
    if (isDone)
        trainPanl->SendRequest(); // The next game may be open now.
    // After success the overlay stays until the user's data arrives. A failure without an overlay
    // belongs to a silent upload from SendNews and is not shown.
    if (isDone || !UpLoadOfflineDataPanl->IsActive())
        return; // The user's data comes next.
    // A child who asked for the task list gets it despite the failure, without a message.
    if (!*isClickTaskUpLoad)
        TipManager::OpenTip(TipType::SimpleTip, "30013010010");
    OnUserInfo();
}

void MainPage::HideUpload()
{
    // Otherwise the timer would call OnUserInfo later, although the overlay is gone.
    // isClickTaskUpLoad stays as it is, so after a tap on the overlay the list still opens when
    // the data comes.
    Component::Stop(uploadLimit);
    UpLoadOfflineDataPanl->SetActive(false);
}

void MainPage::OnUserInfo()
{
    HOTFIX();
    HideUpload();
    // Time limit and answer can both lead here. Clearing the flag while reading it opens the list
    // once.
    if (std::exchange(*isClickTaskUpLoad, false))
        OpenTaskList();
}

static const MessageProcessor::Arrival userInfo { protocol::REQUEST_USER_INFO_S2C,
    [](const protocol::Msg_S2C&) {
        // On another page the answer must not open the task list over what the child is doing.
        if (PageManager::Instance->IsCurrentPage<MainPage>())
            PageManager::Instance->GetPage<MainPage>()->OnUserInfo();
    },
    1 };
