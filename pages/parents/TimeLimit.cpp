#include "pages/parents/TimeLimit.h"
#include "framework/EternalAppObject.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "pages/parents/ParentsVerifyNode.h"
#include "stage/Clock.h"
#include "stage/Group.h"
#include "stage/Layout.h"
#include "stage/Scene.h"
#include "stage/TheOnly.h"
#include "utils/Dates.h"
#include "utils/Preferences.h"
#include "widgets/UiEventListener.h"

COMPONENT(TimeLimitTimerNew, Component)
COMPONENT(SelectTimeLimitPanl, Node)
COMPONENT(TimeLimitNode, Node)

constexpr std::string_view limitKey = "LimiTimeNew", runsKey = "AddPlayAppTime", lockedKey = "TimeLimitLocked";

static std::string Today() { return TextOf(Now()).substr(0, 10); }

Ref<TimeLimitTimerNew> TimeLimitTimerNew::Instance() { return TheOnly<TimeLimitTimerNew>(); }

int TimeLimitTimerNew::Limit() { return Preferences::GetInt(limitKey); }

void TimeLimitTimerNew::SetLimit(int seconds)
{
    if (seconds > 0)
        Instance()->InitTimeStart(seconds);
    Preferences::SetInt(limitKey, seconds);
}

void TimeLimitTimerNew::Created()
{
    looked = Clock::real;
    Scene::onFocus.Add(this, [this](bool has) { hasFocus = has; });
    RuntimeTool::onExitLogin.Add(this, [this] { object->Destroy(); }); // The next child's home begins anew.
}

void TimeLimitTimerNew::Resume()
{
    const std::string locked = Preferences::GetText(lockedKey);
    isLocked = locked == Today();
    if (!isLocked && !locked.empty())
        Unlock(); // A new day
    else if (Preferences::GetInt(runsKey) == 1)
        InitTimeStart(Limit());
}

void TimeLimitTimerNew::InitTimeStart(int limitTime)
{
    if (limitTime <= 0)
        return;
    if (!std::exchange(isRunning, true))
        played = 0;
    length = limitTime;
    Preferences::SetInt(runsKey, 1);
}

int TimeLimitTimerNew::Left() const { return isRunning ? std::max(length - int(played), 0) : 0; }

void TimeLimitTimerNew::Update()
{
    const double passed = std::min(Clock::real - std::exchange(looked, Clock::real), looksEvery);
    if (isRunning && hasFocus) {
        played += passed; // What is longer, the device has slept: that is no time of play.
        if (played >= length)
            TimerEndAction();
    }
    if (isLocked)
        HoldLock();
}

void TimeLimitTimerNew::TimerEndAction()
{
    isRunning = false;
    isLocked = true;
    Preferences::SetInt(runsKey, 0);
    Preferences::SetText(lockedKey, Today());
}

// Pages end with all that lies on them, and others open over it: the lock comes back on top.
void TimeLimitTimerNew::HoldLock()
{
    if (!PageManager::Instance || !PageManager::Instance->currentPage)
        return;
    const Ref<TimeLimitNode> lock = NodeManager::GetNode<TimeLimitNode>();
    if (!lock)
        NodeManager::OpenNode<TimeLimitNode>();
    else if (!NodeManager::GetNode<ParentsVerifyNode>()
        && lock->object->Index() != lock->object->Parent()->ChildCount() - 1)
        lock->object->SetIndex(-1);
}

void TimeLimitTimerNew::Unlock()
{
    isLocked = false;
    Preferences::Delete(lockedKey);
    NodeManager::CloseNode<TimeLimitNode>();
    InitTimeStart(Limit());
}

// ---- The wheel ----

void SelectTimeLimitPanl::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(confirmBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { ConfirmBtnClick(); });
    scrollRectChildCenter->onItemChanged.Add<&SelectTimeLimitPanl::ItemChanged>(this);
}

void SelectTimeLimitPanl::Open()
{
    HOTFIX();
    Node::Open();
    Layout::Now(object);
    const std::string minutes = std::to_string(TimeLimitTimerNew::Limit() / 60);
    scrollRectChildCenter->SetCenter(contet->Child(minutes) ? minutes : "0");
}

void SelectTimeLimitPanl::ItemChanged(Ref<Object> entry, float away)
{
    HOTFIX(entry, away);
    entry->Find<Group>()->SetOpacity(std::max(1 - away, 0.3f));
}

void SelectTimeLimitPanl::ConfirmBtnClick()
{
    HOTFIX();
    const Ref<Object> chosen = scrollRectChildCenter->currentCenter;
    if (!chosen)
        return;
    TimeLimitTimerNew::SetLimit(std::stoi(chosen->name) * 60);
    TipManager::OpenTip(TipType::SimpleTip, "30012000590");
    Close(true);
}

// ---- The lock ----

void TimeLimitNode::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(parentVerifyBtn, "ButtonClick")->onClick.Set(this, [](Ref<Object>) {
        ParentsVerifyNode::Open(ParentsVerifyType::timeLimitVerify);
    });
    UiEventListener::Get(exitAppBtn, "ButtonClick")->onClick.Set(this, [](Ref<Object>) {
        TipManager::OpenTip(
            TipType::ChooseTip, "30013000270", 0, [] { EternalAppObject::Instance->Quit(); }, nullptr);
    });
}
