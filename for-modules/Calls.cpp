/*
 * Gives modules those calls into the app that need an adapter: methods with several forms, fields
 * to be read or set, and callbacks that are Lua functions. Tables of words pair a name with a C++
 * function, often a small lambda that picks the right overload for the arguments given and passes
 * the call on. Rows may share a name when their parameters differ. Static settings go through Kept
 * and fields of the game manager through Told; touch handlers go through On, with a Registered
 * component as owner; Lua functions that pause go through InSteps, which makes a routine of them.
 */
#include "account/LoginPage.h"
#include "account/UserInfoModel.h"
#include "for-modules/ForceTeaching.h"
#include "for-modules/GameTeachWrongTips.h"
#include "for-modules/LuaValue.h"
#include "for-modules/OtherNames.h"
#include "for-modules/PoolManager.h"
#include "for-modules/ResultPool.h"
#include "for-modules/TextTeaching.h"
#include "framework/Doors.h"
#include "framework/InputUtils.h"
#include "framework/MultilingualManager.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "framework/ShareManager.h"
#include "framework/UIUtils.h"
#include "games/framework/GameCommonPnl.h"
#include "games/framework/GameDrawItem.h"
#include "games/framework/GameMap.h"
#include "games/framework/Map.h"
#include "games/framework/SingleGameBase.h"
#include "games/framework/SingleGameRootNode.h"
#include "games/teaching/BaseTeachingStep.h"
#include "games/teaching/FingerTeaching.h"
#include "games/teaching/GameTeachingNode.h"
#include "games/teaching/TeachingStep.h"
#include "net/NetWorkConfigUtils.h"
#include "net/protocol/messages.pb.h"
#include "pages/abilities/HelpPanlNew.h"
#include "pages/assessments/Interpreter.h"
#include "pages/assessments/TestModels.h"
#include "pages/charts/LineChart.h"
#include "pages/home/GameListPanl.h"
#include "pages/home/MainPage.h"
#include "pages/parents/BirthSelectNode.h"
#include "pages/parents/ParentsVerifyNode.h"
#include "pages/rest/RestRootNode.h"
#include "pages/share/ShareNode.h"
#include "pages/video/VideoPlayNode.h"
#include "pages/video/VideoPlayUPNode.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/lua/Lua.h"
#include "utils/Json.h"
#include "widgets/EventReceivers.h"
#include "widgets/ScrollRectChildCenter.h"
#include "widgets/SequenceAnimation.h"
#include "widgets/TextUtils.h"
#include "widgets/Timer.h"
#include "widgets/UISwitchAnimation.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

CHOICES(EntryType, BrainTrain, MoreTrain, CampTrain)
CHOICES(EnterModalType, PracticeEnter, NormalEnter)

// What modules call beside METHODS and CALLS.

// ---- Arguments that may be left out ----
// At the end C++ puts in its own defaults. These are what a nil stands for:
//     TipManager.OpenTip("ChooseTip", "…", 0, play, read, nil, "看报告")

static const LuaDefault defaults[] = {
    { "AudioManager.PlaySound", 2, "CommonResources" },
    { "AudioManager.PlayTempSound", 4, 1. },
    { "AudioManager.PlayBeside", 2, 1. },
    { "AudioManager.PlayMusicInBackground", 2, true },
    { "AudioManager.PlayMusicInBackground", 3, 1. },
    { "AudioManager.PlayMusicInBackground", 4, "CommonResources" },
    { "BaseTeachingStep.Init", 3, true },
    { "MiscUtils.CopyDirectory", 3, true },
    { "Node.Close", 1, true },
    { "NodeManager.GetLastNode", 1, true },
    { "NodeManager.GetLastNode", 2, true },
    { "RectTransformExtension.SetAnchorMax", 4, true },
    { "RectTransformExtension.SetAnchorMin", 4, true },
    { "RectTransformExtension.SetPivot", 4, true },
    { "SingleGameManager.RequestStartGame", 4, -1. },
    { "TextWithSprite.SetData", 3, true },
    { "TipItem.Init", 5, "确定" },
    { "TipManager.OpenTip", 6, "确定" },
};

// Where C++ has several methods of one name, METHODS and CALLS can name none of them. Then the object comes first,
// SequenceAnimation.Play(animation, true), and it is a method all the same: animation:Play(true).

using Deed = std::function<void()>;

// ---- Screens ----

static Ref<Page> GetPage(std::string name)
{
    const ClassInfo* info = ClassInfo::Find(name);
    const Ref<Page> page = PageManager::Instance->currentPage;
    // Only the current page is looked at. An unknown class name, no current page and a page of
    // another class all give nullptr, so a module cannot tell them apart. The class test has to
    // come last, as it needs both info and page.
    return info && page && page->Info().Is(*info) ? page : nullptr;
}

// Something of the whole run: GameListPanl.IsCanClick() reads it, GameListPanl.IsCanClick(false) sets it.
template <auto* value> static auto Kept(std::optional<std::decay_t<decltype(**value)>> wanted)
{
    // This asks whether a value was given, not whether it is true. IsCanClick(false) arrives as an
    // optional that holds false, so it passes the test and stores false; IsCanClick() arrives
    // empty and leaves the setting as it is.
    if (wanted)
        *value = *wanted;
    // value points to the static member: one star reaches the member, the second what it holds.
    // The plain auto as return type makes the result a copy, and after a call that sets, it is the
    // new value.
    return **value;
}

// Turns a left-out argument into an exception that carries the argument's name. The result refers
// into given, so it lasts only as long as the caller's optional; the lambdas below hold theirs as
// parameters and are done with it before they return.
template <class T> static const T& Wanted(const std::optional<T>& given, const char* name)
{
    if (!given)
        throw std::invalid_argument(name);
    return *given;
}

static const HotModule::Word screens[] = {
    { "ShareManager.shareComponent", Kept<&ShareManager::shareComponent> }, // the screen that is shared
    { "InputUtils.ProhibitDeviceBack", Kept<&InputUtils::ProhibitDeviceBack> },
    { "MultilingualManager.LanguageType", Kept<&MultilingualManager::LanguageType> },
    { "LoginPage.IsManuallyLogin", Kept<&LoginPage::IsManuallyLogin> },
    { "LoginPage.isOldNumLogin", Kept<&LoginPage::isOldNumLogin> },
    { "LoginPage.isMandatoryRegist", Kept<&LoginPage::isMandatoryRegist> },
    { "UserInfoModel.chackPhoneCodeType", Kept<&UserInfoModel::chackPhoneCodeType> },
    { "UserInfoModel.setResetPswdType", Kept<&UserInfoModel::setResetPswdType> },
    { "NetWorkConfigUtils.IsIOSExamine", Kept<&NetWorkConfigUtils::IsIOSExamine> },
    { "NetWorkConfigUtils.iOSExamineIsRunning", Kept<&NetWorkConfigUtils::iOSExamineIsRunning> },
    { "MainPage.isClickTaskUpLoad", Kept<&MainPage::isClickTaskUpLoad> },
    { "MainPage.InterfaceType", Kept<&MainPage::pendingInterfaceType> },
    { "GameListPanl.IsCanClick", Kept<&GameListPanl::IsCanClick> },
    { "HelpPanlNew.played10", Kept<&HelpPanlNew::played10> },
    { "HelpPanlNew.played20", Kept<&HelpPanlNew::played20> },
    { "HelpPanlNew.played30", Kept<&HelpPanlNew::played30> },
    { "HelpPanlNew.played40", Kept<&HelpPanlNew::played40> },
    { "HelpPanlNew.played50", Kept<&HelpPanlNew::played50> },
    { "HelpPanlNew.played60", Kept<&HelpPanlNew::played60> },
    { "GameDrawItem.Choose", Kept<&GameDrawItem::Choose> },

    { "PageManager.GetPage", GetPage },
    { "PageManager.GetPageType", // The name of a class is all of it.
        [](std::string name) { return ClassInfo::Find(name) ? std::optional(name) : std::nullopt; } },
    { "ParentsVerifyNode.Open", // callbackVerify: `passed` follows once the parents' gate is open
        [](ParentsVerifyType type, Deed passed) { ParentsVerifyNode::Open(type, passed); } },
    { "BirthSelectNode.Open", // `chosen` gets the date
        [](int64_t birthday, BirthSelectNode::Chosen chosen) { BirthSelectNode::Open(birthday, chosen); } },
    { "MainPage.RefreshTrain", [](Ref<MainPage> page) { page->trainTab->Set(true); } },
    { "MainPage.RefreshGameListPanl", [](Ref<MainPage> page) { page->gameTab->Set(true); } },
    { "MainPage.RefreshTest", [](Ref<MainPage> page) { page->testTab->Set(true); } },
    { "MainPage.RefreshMy", [](Ref<MainPage> page) { page->myTab->Set(true); } },
    { "GameListPanl.SetHelpPanl", [](Ref<GameListPanl>, int ability) { HelpPanlNew::Show(ability); } },
    { "GameListPanl.CloseHelpPanl",
        [](Ref<GameListPanl>) {
            // The panel is searched for below the object of PageManager, not below the list that
            // was passed, which is not used. When none is found, nothing happens.
            if (const auto help = PageManager::Instance->object->FindBelow<HelpPanlNew>())
                help->Close();
        } },
    { "RestRootNode.Open", RestRootNode::Open },
    { "RestRootNode.LoadRest",
        [](protocol::RequestUserMusic_S2C wanted) { Doors::music(wanted.musicid(), wanted.musicsubid()); } },
    { "VideoPlayNode.PlayMovieByClip", VideoPlayNode::PlayMovieByUrl }, // Both know packaged films by their names.
    { "VideoPlayUPNode.PlayMovieByClip", VideoPlayUPNode::PlayMovieByUrl },
    { "TestManager.Lookup",
        [](std::optional<std::vector<int>> lookupTable, int index) {
            return Tests::Lookup(Wanted(lookupTable, "lookupTable"), index);
        } },
    { "TestManager.Lookup", Tests::Lookup<LuaValue> },
    { "Interpreter.ReplaceArguments",
        [](std::optional<std::string> expression, std::optional<std::vector<int>> args) {
            // Both arguments are checked before ReplaceArguments runs. If both are missing, either
            // name may be the one thrown, since C++ does not fix the order in which arguments are
            // evaluated.
            return Interpreter::ReplaceArguments(Wanted(expression, "expression"), Wanted(args, "args"));
        } },
    { "Interpreter.Parse",
        [](std::optional<std::string> expression) { return Interpreter::Parse(Wanted(expression, "expression")); } },
    { "Interpreter.Eval", // true, false or a number
        [](std::vector<Interpreter::Element> elements) {
            // Eval returns a variant, but a lambda has only one return type. visit wraps whichever
            // alternative is there in a Json, so the module gets the plain value.
            return std::visit(
                [](auto value) { return Json(value); }, Interpreter::Eval<Interpreter::Element>(elements));
        } },
    { "GameTeachingNode.LoadGameTeaching",
        [](Ref<GameTeachingNode> node, std::string game, bool isAgain) { node->LoadGameTeaching(game, isAgain); } },
    { "ShareNode.OpenSharePanelForUrl", ShareNode::OpenSharePanelForUrl },
    { "ShareNode.OpenSharePanelForUrl", // The other apps show the app's own picture beside a link.
        [](std::string component, std::string title, std::string url, std::string content, LuaValue, Deed closed) {
            // The unnamed LuaValue takes the picture that a module passes before its callback. It
            // is dropped here, but the parameter has to stay so that closed keeps its place.
            ShareNode::OpenSharePanelForUrl(component, title, url, content, closed);
        } },
    { "ShareNode.OpenSharePanelForPrintScreen", ShareNode::OpenSharePanelForPrintScreen },
    { "ShareNode.OpenSharePanelForPrintScreen",
        [](std::string component, Pixels screen, std::string title, std::string content, LuaValue, Deed closed) {
            ShareNode::OpenSharePanelForPrintScreen(component, std::move(screen), title, content, closed);
        } },
    { "ShareNode.OpenSharePanelForImage",
        [](std::string component, Pixels picture, Deed shared) {
            ShareNode::OpenSharePanelForImage(component, std::move(picture), shared);
        } },
    { "ShareNode.OpenSharePanelForImage",
        [](std::string component, Pixels picture, Pixels saved, Deed shared) {
            ShareNode::OpenSharePanelForImage(component, std::move(picture), std::move(saved), shared);
        } },
};

// ---- What moves and is touched ----

static const HotModule::Word widgets[] = {
    { "UiEventListener.Get",
        [](Ref<Object> object, std::optional<std::string> clickSound) {
            // Without a sound the shorter call lets the default of UiEventListener::Get stand, so
            // that default is kept in one place. The same split serves UiEventListenerContainDrag
            // below.
            return clickSound ? UiEventListener::Get(object, *clickSound) : UiEventListener::Get(object);
        } },
    { "UiEventListenerContainDrag.Get",
        [](Ref<Object> object, std::optional<std::string> clickSound) {
            return clickSound ? UiEventListenerContainDrag::Get(object, *clickSound)
                              : UiEventListenerContainDrag::Get(object);
        } },
    { "SequenceAnimation.Play", [](Ref<SequenceAnimation> frames, bool isReset) { frames->Play(isReset); } },
    { "SequenceAnimation.Play",
        [](Ref<SequenceAnimation> frames, float duration, bool isReset) { frames->Play(duration, isReset); } },
    { "ScrollRectChildCenter.SetCenter",
        [](Ref<ScrollRectChildCenter> list, Ref<Object> entry) { list->SetCenter(entry); } },
    { "ScrollRectChildCenter.SetCenter",
        [](Ref<ScrollRectChildCenter> list, std::string entry) { list->SetCenter(entry); } },
    { "Timer.CreateTimer", // It starts with StartTime.
        [](Ref<Object> target, bool isOnce, Deed end) {
            const Ref<Timer> timer = Timer::CreateTimer(target, isOnce);
            // The timer is the owner of its own end action, as a Registered component is of a
            // touch handler further down. The action is set before the timer is returned, so a
            // module cannot start it without its end in place.
            timer->endAction.Set(timer.Get(), end);
            return timer;
        } },
    { "Timer.CreateTimer",
        [](Ref<Object> target, float length, TimeFormat format, int refreshSpace, bool isOnce, Deed end) {
            const Ref<Timer> timer = Timer::CreateTimer(target, length, format, refreshSpace, isOnce);
            timer->endAction.Set(timer.Get(), end);
            return timer;
        } },
    { "BrokenLineDiagram.CreateDiagram", // with one mark, at so many percent, or with one for each of these values
        [](Ref<BrokenLineDiagram> chart, Json marks) {
            if (!marks.IsArray())
                return chart->CreateDiagram(marks.Text());
            // All values are read before the chart is touched. std::stof throws when an entry does
            // not begin with a number, and then CreateDiagram is not called. The marks 20 and 55.5
            // give a vector of these two; an empty array gives an empty vector.
            std::vector<float> values;
            for (const Json& mark : marks.Rows())
                values.push_back(std::stof(mark.Text()));
            chart->CreateDiagram(values);
        } },
    { "BrokenLineSelectItem.Init", // without a place: where the curve stands at so many percent
        [](Ref<BrokenLineSelectItem> mark, float value, std::optional<float> ratioX, std::optional<float> ratioY) {
            // ratioX alone decides. Init(40, 0.5) becomes Init(40, 0.5, 0), Init(40) becomes
            // SetRate(40), and a ratioX of 0 still counts as a place. A ratioY without ratioX has
            // no effect.
            ratioX ? mark->Init(value, *ratioX, ratioY.value_or(0)) : mark->SetRate(value);
        } },
    { "Timer.GetTimerText", [](Ref<Timer>, double, int) { return std::string(); } }, // There is no such format.
    { "Layout.Now", [](Ref<Object> list) { Layout::Now(list); } },
    { "TextUtils.NumRollAnimation",
        [](Ref<Label> text, float from, float to, float seconds, std::string format, Deed end) {
            // The three forms differ in how many numbers stand before the format: from, to and
            // seconds here, then number and seconds, then number alone.
            TextUtils::NumRollAnimation(text, from, to, seconds, format, end);
        } },
    { "TextUtils.NumRollAnimation",
        [](Ref<Label> text, float number, float seconds, std::string format, Deed end) {
            TextUtils::NumRollAnimation(text, number, seconds, format, end);
        } },
    { "TextUtils.NumRollAnimation",
        [](Ref<Label> text, float number, std::string format, Deed end) {
            TextUtils::NumRollAnimation(text, number, format, end);
        } },
};

// Handlers that take the object and the touch: EventReceivable.RegisterOnDrop(slot, function(slot, touch) … end)
using Handler = LuaHandler<void(Ref<Object>, std::optional<TouchEvent>)>;
namespace {
// There is one for each registration, not for each object: an object with three handlers carries
// three of them. Destroying one is how Unregister takes its handler away, so nothing else needs to
// be removed from the event by hand.
class Registered : public Component { // owns one handler, which ends with it
public:
    // The address of the key in On, used only to tell events apart. Each instance of On has a key
    // of its own, so Click and Enter do not compare equal; the char behind the address is not
    // read.
    const void* event = nullptr;
    // Serves only for the comparison in Unregister; what the event calls is the callable in
    // handler.call.
    LuaValue handler;
};
COMPONENT(Registered, Component)
}

// Joins one event of one receiver class to two functions a module can call. event is a pointer to
// a member, so the event is fixed when compiling and no name is looked up during the run.
template <class Receiver, auto event> struct On {
    static constexpr char key = 0;
    static void Register(Ref<Object> object, Handler handler)
    {
        // A nil function leaves the object untouched: as this comes first, neither receiver nor
        // owner is added.
        if (!handler.call)
            return;
        const Ref<Receiver> receiver = UIUtils::GetOrAddComponent<Receiver>(object);
        // The receiver is reused if the object has one, but the owner is new each time.
        // Registering the same function twice therefore makes two owners and takes two calls of
        // Unregister to undo.
        const Ref<Registered> owner = object->Add<Registered>();
        owner->event = &key;
        owner->handler = handler.same;
        // Events of this type pass only the object. For them the handler is wrapped and gets an
        // empty optional for the touch, so one kind of Lua function fits both sorts of event. It
        // has to be if constexpr, since the Add that does not fit the event's type must not be
        // compiled.
        if constexpr (std::is_same_v<decltype(event), Event<Ref<Object>> Receiver::*>)
            ((*receiver).*event).Add(owner.Get(), [call = handler.call](Ref<Object> held) { call(held, {}); });
        else
            ((*receiver).*event).Add(owner.Get(), handler.call);
    }
    static void Unregister(Ref<Object> object, LuaValue handler) // once, however often it is there
    {
        // Stops at the first owner whose event and function both match. With f registered twice
        // for Click and once for Enter, one call for Click destroys one Click owner and leaves the
        // other two. No match is no error. Returning at once also means the list is not walked on
        // after a Destroy.
        for (const Ref<Registered>& one : object->FindAll<Registered>())
            if (one->event == &key && one->handler == handler)
                return one->Destroy();
    }
};
using Clickable = EventReceivers::ClickableEventReceiver;
using Draggable = EventReceivers::DraggableEventReceiver;

// One use makes four rows, two names for each of the two functions: ON_TOUCH(Clickable, Click)
// gives EventReceivable.RegisterOnClick and UnregisterOnClick, and the same two under
// ClickableEventReceiver. The last row brings its own comma, so uses stand side by side without
// one. RECEIVER serves both as a type and as text, so renaming the alias would change the words
// too.
#define ON_TOUCH(RECEIVER, EVENT)                                                                                      \
    { "EventReceivable.RegisterOn" #EVENT, On<RECEIVER, &RECEIVER::EVENT>::Register },                                 \
        { "EventReceivable.UnregisterOn" #EVENT, On<RECEIVER, &RECEIVER::EVENT>::Unregister },                         \
        { #RECEIVER "EventReceiver.RegisterOn" #EVENT, On<RECEIVER, &RECEIVER::EVENT>::Register },                     \
        { #RECEIVER "EventReceiver.UnregisterOn" #EVENT, On<RECEIVER, &RECEIVER::EVENT>::Unregister },
static const HotModule::Word touches[] = {
    ON_TOUCH(Clickable, Click) ON_TOUCH(Clickable, Enter) ON_TOUCH(Clickable, Exit) ON_TOUCH(Clickable, Down)
        ON_TOUCH(Clickable, Up) ON_TOUCH(Clickable, LongPress) ON_TOUCH(Draggable, BeginDrag) ON_TOUCH(Draggable, Drag)
            ON_TOUCH(Draggable, EndDrag) ON_TOUCH(Draggable, Drop) { "EventReceivable.SuppressOnClickWhenOnLongPress",
                [](Ref<Object> object, bool isSo) { EventReceivable::SuppressOnClickWhenOnLongPress(object, isSo); } },
    { "EventReceivable.EventReceivedTypes", // for which there are handlers: 1 Click … 512 Drop, summed up
        [](Ref<Object> object) { return EventReceivable::EventReceivedTypes(object); } },
    { "EventReceivable.KeepRaycastTargetWhileDragging",
        [](Ref<Object> object, bool isSo) { EventReceivable::KeepRaycastTargetWhileDragging(object, isSo); } },
};
#undef ON_TOUCH

// ---- How a game stands ----

static GameModelBase& ModelOf(const Ref<SingleGameBase>& game) { return *game->gameModel; }

// A snapshot: the numbers are copied into a new table, which does not follow the game, and writing
// to it changes nothing in the model. The game must have its gameModel already, as ModelOf
// dereferences it.
static Json Standing(Ref<SingleGameBase> game)
{
    const GameModelBase& model = ModelOf(game);
    return Json::Object { { "currentRoundIndex", model.currentRoundIndex }, { "allRightCount", model.allRightCount },
        { "allWrongCount", model.allWrongCount }, { "curRoundRightCount", model.curRoundRightCount },
        { "curRoundWrongCount", model.curRoundWrongCount }, { "rightRoundCount", model.rightRoundCount },
        { "currentScore", double(model.currentScore) }, { "playTime", double(model.playTime) } };
}

// games:taskItems() reads it, games:taskItems { … } sets it.
template <auto field> static auto Told(
    Ref<SingleGameManager> games, std::optional<std::decay_t<decltype(SingleGameManager::Instance().*field)>> wanted)
{
    // As in Kept, presence decides, so false or 0 can be set. The field is replaced as a whole,
    // not merged: to add one task, a module reads the list, adds to it and hands all of it back.
    if (wanted)
        (*games).*field = *wanted;
    return (*games).*field;
}

// GetSprite is paired with a text, not a function: it is another name for the method
// GetSpriteByDefaultAB. InvokeBaseUpdate names the class in its call, which switches off virtual
// dispatch, so the base version runs even when the game's class overrides Update. The words of
// GameModelBase and GameConfig take the game and reach the model through ModelOf.
static const HotModule::Word games[] = {
    { "SingleGameManager.gameMode", Told<&SingleGameManager::gameMode> },
    { "SingleGameManager.entryType", Told<&SingleGameManager::entryType> },
    { "SingleGameManager.enterModalType", Told<&SingleGameManager::enterModalType> },
    { "SingleGameManager.settleData", Told<&SingleGameManager::settleData> },
    { "SingleGameManager.taskItems", Told<&SingleGameManager::taskItems> },
    { "SingleGameManager.taskGames", Told<&SingleGameManager::taskGames> },
    { "SingleGameManager.trainingCampEnum", Told<&SingleGameManager::trainingCampEnum> },
    { "SingleGameBase.GetSpriteAB", [](Ref<SingleGameBase> game) { return game->SpriteAB; } },
    { "SingleGameBase.SetSpriteAB", [](Ref<SingleGameBase> game, SpriteBundle own) { game->SpriteAB = own; } },
    { "SingleGameBase.GetSprite", "GetSpriteByDefaultAB" }, // of the game's own pictures
    { "SingleGameBase.InvokeBaseUpdate", [](Ref<SingleGameBase> game) { game->SingleGameBase::Update(); } },
    { "SingleGameBase.ThemeIndex",
        [](Ref<SingleGameBase> game, std::optional<int> wanted) {
            if (wanted)
                game->SetThemeIndex(*wanted);
            // Asked again after the set, so the module gets the index the game now reports,
            // whatever SetThemeIndex made of the wish.
            return game->GetThemeIndex();
        } },
    { "GameModelBase.Read", Standing }, // the counts of SingleGameManager.Instance().currentGame, as a table
    { "GameModelBase.ChangeScore", [](Ref<SingleGameBase> game, float by) { ModelOf(game).ChangeScore(by); } },
    { "GameModelBase.GetSurplusTimeScore",
        [](Ref<SingleGameBase> game) { return ModelOf(game).GetSurplusTimeScore(); } },
    { "GameModelBase.GetSurplusErrorScore",
        [](Ref<SingleGameBase> game) { return ModelOf(game).GetSurplusErrorScore(); } },
    { "GameModelBase.GetNextRoundConfig", // goes on to the next round of its level, and tells its id
        [](Ref<SingleGameBase> game) {
            const GameRoundConfig* next = ModelOf(game).GetNextRoundConfig();
            return next ? std::optional(next->roundId) : std::nullopt;
        } },
    { "GameModelBase.RefreshRoundData",
        [](Ref<SingleGameBase> game) {
            GameModelBase& model = ModelOf(game);
            model.RefreshRoundData(model.gameConfig.roundConfig.get());
        } },
    { "GameRoundConfig.DecodeJsonData", // its round is as this row of the table says, from the next board on
        [](Ref<SingleGameBase> game, Json row, int id) {
            ModelOf(game).gameConfig.roundConfig->DecodeJsonData(row, id);
        } },
    // What the tables say of its level
    { "GameConfig.commonConfig", [](Ref<SingleGameBase> game) { return ModelOf(game).gameConfig.commonConfig; } },
    { "GameConfig.roundConfig", // the round's row, with the game's own columns
        [](Ref<SingleGameBase> game) {
            const GameRoundConfig& round = *ModelOf(game).gameConfig.roundConfig;
            // The row is built in layers: what was decoded, then each column it lacks with the
            // value the table keeps for a missing one. Names are compared without regard to case,
            // so a decoded targetcount is not joined by a second TargetCount. For gameId 12 the
            // table is Game12_1PassConfig; without such a table this second layer is left out.
            Json row = round.DecodedRow();
            if (const Table* table = Table::Find(fmt::format("Game{}_1PassConfig", game->gameId)))
                for (const Table::Column& column : table->columns)
                    if (!row.TryGetStringIgnoreCase(column.name))
                        row.Set(column.name, column.missing);
            // These two come last, so that the values the round holds now are the ones a module
            // reads.
            row.Set("roundId", round.roundId);
            row.Set("curRoundTargetCount", round.curRoundTargetCount);
            return row;
        } },
    { "GameConfig.gameDataToStarConfig",
        [](Ref<SingleGameBase> game) { return ModelOf(game).gameConfig.gameDataToStarConfig; } },
    { "GameConfig.RefreshAllJsonData",
        [](Ref<SingleGameBase> game, int id, protocol::GameMode mode) {
            ModelOf(game).gameConfig.RefreshAllJsonData(id, mode);
        } },
    // The sizes of a game's board
    { "GameMap.GetTargetMapData", [](int game, int index) { return GameMap(game).GetTargetMapData(index); } },
    { "GameMap.GameMapModels", [](int game) { return GameMap(game).gameMapModels; } },
    { "GameMap.SetGridLayoutGroupData", GameMap::SetGridLayoutGroupData },
    { "Map.Get", [](int id) { return Games::GameCommon::Map().Get(id); } },
    { "Map.SetLayout", Games::GameCommon::Map::SetLayout },
    { "Map.SetSize", Games::GameCommon::Map::SetSize },
};

// ---- Showing how ----

// What takes its time is called again after so many seconds as it gives:
//     step:StartRoutine(coroutine.wrap(function() ShowCard() coroutine.yield(2) ShowSlot() end))
using Steps = std::function<std::optional<float>()>;
// Runs a Lua function piece by piece as a routine. next is taken by value, since the routine goes
// on after the call that made it has returned.
static Routine InSteps(Tutorial&, Steps next)
{
    // In the example above the first call shows the card and gives 2; two seconds later the second
    // call shows the slot and gives nothing, which ends the loop. A pause of 0 is still a value
    // and does not end it.
    while (const std::optional<float> pause = next())
        WAIT(Seconds(*pause));
}

// One word, read without a step and set with one. Setting only stores the step in currentStep; no
// method of the teaching or of the step is called for it.
OTHER_NAMES(BaseTeaching) = {
    { "BaseTeaching.CurrentStep", [](Ref<BaseTeaching> teaching) { return teaching->CurrentStep(); } },
    { "BaseTeaching.CurrentStep",
        [](Ref<BaseTeaching> teaching, Ref<BaseTeachingStep> step) { teaching->currentStep = step; } },
};

// Rows of one name are told apart by a place, a target or the order of the arguments. StartRoutine
// takes either a routine already begun, which BaseTeachingStep passes to EndWithStep and
// TeachingStep hands back as it is, or a function, which InSteps wraps before the step starts it.
// Callback and CallBack read without a function; with one they store it in place of the former.
static const HotModule::Word teaching[] = {
    // Without a place the hand stays where it is.
    { "FingerTeaching.PlayDown", [](Ref<FingerTeaching> finger, Deed then) { finger->PlayDown(then); } },
    { "FingerTeaching.PlayDown", [](Ref<FingerTeaching> finger, Vec3 at, Deed then) { finger->PlayDown(at, then); } },
    { "FingerTeaching.PlayUp", [](Ref<FingerTeaching> finger, Deed then) { finger->PlayUp(then); } },
    { "FingerTeaching.PlayUp", [](Ref<FingerTeaching> finger, Vec3 at, Deed then) { finger->PlayUp(at, then); } },
    { "FingerTeaching.PlayClick",
        [](Ref<FingerTeaching> finger, Vec3 at, int times, Deed then) { finger->PlayClick(at, times, then); } },
    { "FingerTeaching.PlayClick",
        [](Ref<FingerTeaching> finger, int times, Deed then) { finger->PlayClick(times, then); } },
    { "ForceTeaching.ShowOption",
        [](Ref<ForceTeaching> guide, Ref<Object> target, Deed then) { guide->ShowOption(target, then); } },
    { "ForceTeaching.ShowOption",
        [](Ref<ForceTeaching> guide, Vec3 size, Vec3 at, Deed then) { guide->ShowOption(size, at, then); } },
    { "GameTeachWrongTips.Show",
        [](Ref<GameTeachWrongTips> tips, std::string text, Deed then) { tips->Show(text, then); } },
    { "GameTeachWrongTips.Show",
        [](Ref<GameTeachWrongTips> tips, Deed then, std::optional<std::string> text) { tips->Show(then, text); } },
    { "BaseTeachingStep.Callback", [](Ref<BaseTeachingStep> step) { return step->Callback; } },
    { "BaseTeachingStep.Callback", [](Ref<BaseTeachingStep> step, Deed then) { step->Callback = then; } },
    // What ExecuteEnumerator gives, or a function
    { "BaseTeachingStep.StartRoutine",
        [](Ref<BaseTeachingStep> step, RoutineRef begun) { return step->EndWithStep(begun); } },
    { "BaseTeachingStep.StartRoutine",
        [](Ref<BaseTeachingStep> step, Steps next) { return step->StartRoutine(InSteps(*step->teaching, next)); } },
    { "TeachingStep.StartRoutine", [](Ref<TeachingStep>, RoutineRef begun) { return begun; } },
    { "TeachingStep.StartRoutine",
        [](Ref<TeachingStep> step, Steps next) { return step->StartRoutine(InSteps(*step->teaching, next)); } },
    { "TextTeaching.Active", "SetActive" },
    { "TextTeaching.CallBack", [](Ref<TextTeaching> hint) { return hint->CallBack; } },
    { "TextTeaching.CallBack", [](Ref<TextTeaching> hint, Deed then) { hint->CallBack = then; } },
    { "CommonAnimation.Init", // all that is switched on, or only this: Init("Point")
        [](Ref<CommonAnimation> animation, std::optional<CommonAnimation::AnimationType> type) {
            type ? animation->Init(*type) : animation->Init();
        } },
    { "ResultPool.ShowResult",
        [](Ref<ResultPool> signs, Ref<Object> target, bool isRight, Deed then) {
            // The target comes before isRight here, while the form with two places has isRight
            // first. ResultBase.Revived takes isRight first in both of its forms.
            signs->ShowResult(target, isRight, then);
        } },
    { "ResultPool.ShowResult",
        [](Ref<ResultPool> signs, bool isRight, Vec3 from, Vec3 to, Deed then) {
            signs->ShowResult(isRight, from, to, then);
        } },
    { "ResultBase.Revived",
        [](Ref<ResultBase> sign, bool isRight, Ref<Object> target, Deed then) {
            sign->Revived(isRight, target, then);
        } },
    { "ResultBase.Revived",
        [](Ref<ResultBase> sign, bool isRight, Vec3 from, Vec3 to, Deed then) {
            sign->Revived(isRight, from, to, then);
        } },
    { "PoolManager.CreatePoolEntity",
        [](std::string name, std::optional<Ref<Object>> parent) {
            return PoolManager::PoolManager::CreatePoolEntity(name, parent.value_or(nullptr));
        } },
    { "PoolManager.CreatePoolEntity", // on this very object
        [](Ref<Object> object) { return PoolManager::PoolManager::CreatePoolEntity(object); } },
    { "PoolEntity.GetIdleUnit",
        [](Ref<PoolManager::PoolEntity> pool, std::optional<std::string> key) {
            return pool->GetIdleUnit(key.value_or(""));
        } },
    { "PoolEntity.SetTemplate", // of the units of this kind
        [](Ref<PoolManager::PoolEntity> pool, std::string key, Ref<Object> copied) {
            pool->GetTargetList(key).SetTemplate(copied);
        } },
    { "PoolEntity.CreateSceneObject",
        [](Ref<PoolManager::PoolEntity>, Ref<Object> parent, std::string name, std::optional<Vec3> at,
            std::optional<Vec3> angles) {
            // The pool is not used: UIUtils makes the object, and nothing here enters it in the
            // pool. at and angles fall back to Vec3() each by itself, so angles can be given with
            // at left out.
            return UIUtils::CreateSceneObject(parent, name, at.value_or(Vec3()), angles.value_or(Vec3()));
        } },
    { "PoolEntity.RestoreUnit",
        [](Ref<PoolManager::PoolEntity>, Ref<PoolManager::PoolUnit> unit) { unit->Restore(); } },
};
