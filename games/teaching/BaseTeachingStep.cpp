#include "games/teaching/BaseTeachingStep.h"
#include "framework/AudioManager.h"
#include "framework/BundleManager.h"
#include "framework/InputUtils.h"
#include "games/framework/Answer.h"
#include "games/framework/Reminders.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Input.h"
#include "stage/Tween.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/Liangliang.h"
#include "widgets/SequenceAnimation.h"
#include "widgets/UiEventListener.h"

COMPONENT(BaseTeachingStep, Component)

void BaseTeachingStep::Init(bool isCan, std::function<void()> callback, bool isNeed)
{
    HOTFIX(isCan, callback, isNeed);
    Callback = std::move(callback);
    SetIsCan(isCan);
    if (!trigger || !isNeed)
        return;
    UiEventListener::Get(trigger)->onClick.Set(this, [this, from = Tutorial::HearsTapsFrom()](Ref<Object> clicked) {
        if (Clock::now >= from)
            OnClickEnd(clicked);
    });
}

void BaseTeachingStep::SetIsCan(bool value)
{
    HOTFIX(value);
    isCan = value;
    if (isCan && nextTipCa)
        nextTipCa->object->SetActive(true);
}

void BaseTeachingStep::OnClickEnd(Ref<Object> clicked)
{
    HOTFIX(clicked);
    if (!std::exchange(isCan, false))
        return;
    if (Callback)
        Callback();
    else
        Next();
}

void BaseTeachingStep::Next()
{
    HOTFIX();
    if (!object->IsActive()) // It has ended: who says so twice does not bring back the step after it.
        return;
    object->SetActive(false);
    StopRoutine(teaching->routine);
    if (helper)
        helper->Destroy();
    for (const RoutineRef routine : std::exchange(begun, {}))
        StopRoutine(routine);
    for (const Ref<Sound>& sound : soundSources)
        if (sound)
            sound->Stop();
    teaching->ShowNextStep(Index + 1);
}

float BaseTeachingStep::Say(std::string_view voice)
{
    HOTFIX(voice);
    constexpr float withoutClip = 3;
    line = voice;
    const std::string folder = "Prefab/GameTeaching/" + std::string(voice.substr(0, voice.find('_')));
    const Ref<Sound> said = AudioManager::Instance()->PlayTempSound(voice, folder);
    if (!said)
        return withoutClip;
    soundSources.push_back(said);
    if (const Ref<Liangliang> liangliang = Liangliang::Near(*object))
        liangliang->SpeakWith(said);
    if (speaker) {
        speaker->Play(said->Length(), true);
        UiEventListener::Get(speaker->object)->onClick.Set(this, [this, line = std::string(voice)](Ref<Object>) {
            Say(line);
        });
    }
    return said->Length();
}

void BaseTeachingStep::Update()
{
    HOTFIX();
    constexpr float patience = 12;
    if (!InputUtils::AreAtRest())
        *Reminders::inVain = 0;
    const bool isSpeaking =
        std::ranges::any_of(soundSources, [](const Ref<Sound>& sound) { return sound && sound->IsPlaying(); });
    const bool isIdle = !isSpeaking && InputUtils::AreAtRest() && !SingleGameRootNode::IsCovered();
    idleTime = isIdle ? idleTime + Clock::step : 0;
    if (idleTime < patience * Reminders::Rarer())
        return;
    idleTime = 0;
    ++*Reminders::inVain;
    if (!line.empty())
        SayAgain();
    if (const Ref<Object> next = NextPiece())
        Help(next);
}

void BaseTeachingStep::Help(Ref<Object> next)
{
    ShowAnswer(Answer::Missed, next);
    if (helper)
        return;
    helper = BundleManager::GetSceneObject("Hand", "Teaching");
    helper->SetActive(false);
    helper->SetParent(teaching->object);
    StartRoutine(ShowWay(helper, [this] { return NextWay(); }));
}

void BaseTeachingStep::SayAgain() { Say(std::string(line)); }

Ref<Object> BaseTeachingStep::NextPiece()
{
    HOTFIX();
    return nullptr;
}

std::vector<Vec3> BaseTeachingStep::NextWay()
{
    HOTFIX();
    const Ref<Object> next = NextPiece();
    return next ? std::vector { next->ToWorld(next->Area().Centre()) } : std::vector<Vec3>();
}

void BaseTeachingStep::SayThen(std::string_view voice, std::function<void()> then)
{
    HOTFIX(voice, then);
    const auto goOn = Tutorial::Once([this, then = std::move(then)] {
        for (const Ref<Sound>& sound : soundSources)
            if (sound)
                sound->Stop();
        then ? then() : Next();
    });
    Init(true, goOn);
    Execute(Say(voice), goOn);
}

RoutineRef BaseTeachingStep::Execute(float delayTime, std::function<void()> onDelayEnd, bool realtime)
{
    HOTFIX(delayTime, onDelayEnd, realtime);
    return teaching->Execute(delayTime, std::move(onDelayEnd), realtime);
}

void BaseTeachingStep::StopRoutine(RoutineRef routine)
{
    HOTFIX(routine);
    teaching->Stop(routine);
}

void BaseTeachingStep::StopAllRoutines()
{
    HOTFIX();
    teaching->StopAll();
}

Routine BaseTeachingStep::ShowWay(Ref<Object> hand, Way way)
{
    HOTFIX_ROUTINE(hand, way);
    constexpr float first = 1.5f, tapping = 3, each = 1, rest = 0.8f;
    const auto isFree = [] { return Input::Fingers().empty(); };
    const auto seen = [isFree](float seconds) {
        return When([isFree, end = Clock::now + double(seconds)] { return Clock::now >= end || !isFree(); });
    };
    WAIT(Seconds(first));
    for (;;) {
        WAIT(When(isFree));
        std::vector<Vec3> places = way();
        hand->SetActive(!places.empty());
        for (const double end = Clock::now + double(tapping); places.size() == 1 && Clock::now < end && isFree();) {
            hand->SetWorldAt(places.front());
            WAIT(NextFrame());
            places = way(); // It may be on its way.
        }
        if (places.size() > 1) {
            hand->SetWorldAt(places.front());
            WAIT(seen(rest));
            for (size_t i = 1; i < places.size() && isFree(); ++i) {
                const Tween going = MoveWorldTo(hand, places[i], each);
                WAIT(seen(each));
                going.Stop();
            }
            WAIT(seen(rest));
        }
        hand->SetActive(false);
        WAIT(Seconds(rest));
    }
}
