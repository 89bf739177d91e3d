#include "for-modules/ForceTeaching.h"
#include "for-modules/GameTeachWrongTips.h"
#include "for-modules/PoolManager.h"
#include "for-modules/ResultPool.h"
#include "framework/DisplayTexts.h"
#include "framework/InputUtils.h"
#include "framework/NativePhotosTool.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "framework/Screenshots.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameBase.h"
#include "games/teaching/FingerTeaching.h"
#include "games/teaching/GameTeachingNode.h"
#include "pages/parents/BirthSelectNode.h"
#include "pages/share/ShareNode.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/lua/Lua.h"
#include "utils/MessageDispatcher.h"
#include "utils/RectTransformExtension.h"
#include "widgets/EventReceivers.h"
#include "widgets/ScrollRectChildCenter.h"
#include "widgets/SequenceAnimation.h"
#include "widgets/TextUtils.h"
#include "widgets/Timer.h"
#include "widgets/UiEventListener.h"

// What modules call beside METHODS and CALLS.

// ---- Arguments that may be left out ----

static const LuaDefault defaults[] = {
    { "AudioManager.PlaySound", 2, "CommonResources" },
    { "AudioManager.PlayMusic", 2, "CommonResources" },
    { "AudioManager.PlayTempSound", 4, 1. },
    { "AudioManager.PlayCommon", 2, 1. },
    { "AudioManager.PlayBeside", 2, 1. },
    { "AudioManager.PlayBeside", 3, 1. },
    { "AudioManager.PlayMusicInBackground", 2, true },
    { "AudioManager.PlayMusicInBackground", 3, 1. },
    { "AudioManager.PlayMusicInBackground", 4, "CommonResources" },
    { "AudioManager.ReadyForMusicInBackround", 2, "CommonResources" },
    { "BaseTeachingStep.Init", 3, true },
    { "DataContral.InstantiateData", 3, 1. },
    { "Liangliang.Feel", 2, 0.8 },
    { "Liangliang.PointAt", 2, 1.5 },
    { "LoadingPnl.OpenLoadingPnl", 2, 0.5 },
    { "Node.Close", 1, true },
    { "NodeManager.GetLastNode", 1, true },
    { "NodeManager.GetLastNode", 2, true },
    { "SingleGameManager.RequestStartGame", 4, -1. },
    { "SingleGameManager.RequestStartGame", 5, -1. },
    { "TextWithSprite.SetData", 3, true },
    { "TipManager.OpenTip", 6, "确定" },
    { "TipManager.OpenTip", 7, "取消" },
};

// Where C++ has several methods of one name, METHODS and CALLS can name none of them. Then the object comes first:
// SequenceAnimation.Play(animation, true).

using Deed = std::function<void()>;
using namespace Extensions::Transformation::RectTransformExtension;

// ---- Screens ----

static Ref<Page> GetPage(std::string name)
{
    const ClassInfo* info = ClassInfo::Find(name);
    const Ref<Page> page = PageManager::Instance->currentPage;
    return info && page && page->Info().Is(*info) ? page : nullptr;
}

static const HotModule::Word screens[] = {
    { "PageManager.GetPage", GetPage },
    { "PageManager.OpenPageWithLoading", [](std::string name) { PageManager::openWithLoading(name, true, true); } },
    { "NodeManager.OpenFloatNode", [](std::string name) { return NodeManager::OpenFloatNode(name); } },
    { "NodeManager.GetNode", [](std::string name) { return NodeManager::GetNode(name); } },
    { "NodeManager.CloseNode", [](std::string name) { NodeManager::CloseNode(name); } },
    { "BirthSelectNode.Open",
        [](int64_t birthday, std::function<void(int64_t)> chosen) {
            BirthSelectNode::Open(birthday, [chosen](DateTime date) {
                if (chosen)
                    chosen(MiscUtils::GetMillisecondsTimeStampByDateTime(date));
            });
        } },
    { "GameTeachingNode.LoadGameTeaching",
        [](Ref<GameTeachingNode> node, std::string game, bool isAgain) { node->LoadGameTeaching(game, isAgain); } },
    { "ShareNode.OpenSharePanelForImage",
        [](std::string component, Pixels picture, Deed shared) {
            ShareNode::OpenSharePanelForImage(component, std::move(picture), shared);
        } },
};

// ---- What moves and is touched ----

static const HotModule::Word widgets[] = {
    { "UiEventListener.Get",
        [](Ref<Object> object, std::string clickSound) { return UiEventListener::Get(object, clickSound); } },
    { "SequenceAnimation.Play", [](Ref<SequenceAnimation> frames, bool isReset) { frames->Play(isReset); } },
    { "ScrollRectChildCenter.SetCenter",
        [](Ref<ScrollRectChildCenter> list, Ref<Object> entry) { list->SetCenter(entry); } },
    { "Timer.CreateTimer",
        [](Ref<Object> target, float seconds, bool isOnce) {
            const Ref<Timer> timer = Timer::CreateTimer(target, isOnce);
            timer->ResetTimer(true, seconds);
            return timer;
        } },
    { "Layout.Now", [](Ref<Object> list) { Layout::Now(list); } },
    { "TextUtils.NumRollAnimation",
        [](Ref<Label> text, float from, float to, float seconds, std::string format, Deed end) {
            TextUtils::NumRollAnimation(text, from, to, seconds, format, end);
        } },
    { "InputUtils.GetTouchCount", [] { return InputUtils::GetTouchCount(); } },
};

// Handlers that take the object and the touch: EventReceivable.RegisterOnDrop(slot, function(slot, touch) … end)
using Touched = std::function<void(Ref<Object>, TouchEvent)>;
template <class Receiver, auto event> static void Register(Ref<Object> object, Touched handler)
{
    const Ref<Receiver> receiver = UIUtils::GetOrAddComponent<Receiver>(object);
    ((*receiver).*event).Add(receiver.Get(), std::move(handler));
}
using Clickable = EventReceivers::ClickableEventReceiver;
using Draggable = EventReceivers::DraggableEventReceiver;

static const HotModule::Word touches[] = {
    { "EventReceivable.RegisterOnClick", Register<Clickable, &Clickable::Click> },
    { "EventReceivable.RegisterOnEnter", Register<Clickable, &Clickable::Enter> },
    { "EventReceivable.RegisterOnExit", Register<Clickable, &Clickable::Exit> },
    { "EventReceivable.RegisterOnDown", Register<Clickable, &Clickable::Down> },
    { "EventReceivable.RegisterOnUp", Register<Clickable, &Clickable::Up> },
    { "EventReceivable.RegisterOnLongPress",
        [](Ref<Object> object, std::function<void(Ref<Object>)> handler) {
            const Ref<Clickable> receiver = UIUtils::GetOrAddComponent<Clickable>(object);
            receiver->LongPress.Add(receiver.Get(), std::move(handler));
        } },
    { "EventReceivable.RegisterOnBeginDrag", Register<Draggable, &Draggable::BeginDrag> },
    { "EventReceivable.RegisterOnDrag", Register<Draggable, &Draggable::Drag> },
    { "EventReceivable.RegisterOnEndDrag", Register<Draggable, &Draggable::EndDrag> },
    { "EventReceivable.RegisterOnDrop", Register<Draggable, &Draggable::Drop> },
};

// ---- How a game stands ----

static GameModelBase& ModelOf(const Ref<SingleGameBase>& game)
{
    if (!game->gameModel)
        throw std::logic_error("the game has not begun");
    return *game->gameModel;
}

static Json Standing(Ref<SingleGameBase> game)
{
    const GameModelBase& model = ModelOf(game);
    return Json::Object { { "currentRoundIndex", model.currentRoundIndex }, { "allRightCount", model.allRightCount },
        { "allWrongCount", model.allWrongCount }, { "curRoundRightCount", model.curRoundRightCount },
        { "curRoundWrongCount", model.curRoundWrongCount }, { "currentScore", double(model.currentScore) },
        { "playTime", double(model.playTime) } };
}

static const HotModule::Word games[] = {
    { "GameModelBase.Read", Standing }, // the counts of SingleGameManager.Instance().currentGame, as a table
    { "GameModelBase.ChangeScore", [](Ref<SingleGameBase> game, float by) { ModelOf(game).ChangeScore(by); } },
    { "GameModelBase.GetSurplusTimeScore",
        [](Ref<SingleGameBase> game) { return ModelOf(game).GetSurplusTimeScore(); } },
    { "GameModelBase.GetSurplusErrorScore",
        [](Ref<SingleGameBase> game) { return ModelOf(game).GetSurplusErrorScore(); } },
};

// ---- Showing how ----

static const HotModule::Word teaching[] = {
    { "FingerTeaching.PlayDown", [](Ref<FingerTeaching> finger, Vec3 at, Deed then) { finger->PlayDown(at, then); } },
    { "FingerTeaching.PlayUp", [](Ref<FingerTeaching> finger, Vec3 at, Deed then) { finger->PlayUp(at, then); } },
    { "FingerTeaching.PlayClick",
        [](Ref<FingerTeaching> finger, Vec3 at, int times, Deed then) { finger->PlayClick(at, times, then); } },
    { "ForceTeaching.ShowOption",
        [](Ref<ForceTeaching> guide, Ref<Object> target, Deed then) { guide->ShowOption(target, then); } },
    { "GameTeachWrongTips.Show",
        [](Ref<GameTeachWrongTips> tips, std::string text, Deed then) { tips->Show(text, then); } },
    { "ResultPool.ShowResult",
        [](Ref<ResultPool> signs, Ref<Object> target, bool isRight, Deed then) {
            signs->ShowResult(target, isRight, then);
        } },
    { "PoolManager.CreatePoolEntity",
        [](std::string name, Ref<Object> parent) { return PoolManager::PoolManager::CreatePoolEntity(name, parent); } },
};

// ---- What screens tell each other by name ----

namespace {
class Hearer : public Component {
public:
    void OnNews(const TransArg& news) { heard(news); }
    std::function<void(TransArg)> heard;
};
COMPONENT(Hearer, Component)
}

static const HotModule::Word news[] = {
    { "MessageDispatcher.AddListener",
        [](Ref<Object> owner, std::string name, std::function<void(TransArg)> heard) {
            const Ref<Hearer> hearer = owner->Add<Hearer>();
            hearer->heard = std::move(heard);
            MessageDispatcher::AddListener<&Hearer::OnNews>(name, hearer.Get());
        } },
    { "MessageDispatcher.Broadcast",
        [](std::string name, TransArg news) { MessageDispatcher::Broadcast(name, news); } },
};

// ---- Helpers ----

static const HotModule::Word helpers[] = {
    { "MiscUtils.NumToString", [](int64_t number) { return MiscUtils::NumToString(number); } }, // 35000: "4万+"
    { "MiscUtils.MathJsonByIndex", // the first row of a table with this value in that column
        [](Json table, std::string value, std::string column) {
            const Json* row = MiscUtils::MathJsonByIndex(table, value, column);
            return row ? *row : Json();
        } },
    { "RectTransformExtension.Contains", [](Ref<Object> element, Vec2 point) { return Contains(element, point); } },
    { "RectTransformExtension.RandomInside", [](Ref<Object> element) { return RandomInside(element); } },
    { "UIUtils.CreateSceneObject",
        [](Ref<Object> parent, std::string name, Vec3 at) { return UIUtils::CreateSceneObject(parent, name, at); } },
    { "UIUtils.PrintScreenNextFrame",
        [](std::function<void(Pixels)> taken) {
            UIUtils::PrintScreenNextFrame([taken](Pixels picture) { taken(std::move(picture)); });
        } },
    { "NativePhotosTool.SavePicture",
        [](Pixels picture, Deed saved) { NativePhotosTool::SavePicture(picture, saved); } },
    { "NativePermissionTool.RequestPermission",
        [](PermissionCode code, std::string object, std::string method) {
            return NativePermissionTool::RequestPermission(code, object, method);
        } },
};
