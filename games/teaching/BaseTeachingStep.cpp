#include "games/teaching/BaseTeachingStep.h"
#include "framework/AudioManager.h"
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
    if (trigger && isNeed)
        UiEventListener::Get(trigger)->onClick.Set<&BaseTeachingStep::OnClickEnd>(this);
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
    object->SetActive(false);
    StopRoutine(teaching->routine);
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
    if (const Ref<Object> next = NextPiece())
        ShowAnswer(Answer::Missed, next);
    else if (!line.empty())
        Say(std::string(line));
}

Ref<Object> BaseTeachingStep::NextPiece()
{
    HOTFIX();
    return nullptr;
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
    return teaching->Execute(delayTime, std::move(onDelayEnd), realtime);
}

Routine BaseTeachingStep::ShowWay(Ref<Object> hand, Which from, Which to)
{
    HOTFIX_ROUTINE(hand, from, to);
    constexpr float first = 1.5f, way = 1, rest = 0.8f;
    WAIT(Seconds(first));
    for (;;) {
        WAIT(When([] { return Input::Fingers().empty(); }));
        if (const Ref<Object> begin = from(), end = to(); begin && end) {
            hand->SetWorldAt(begin->WorldAt());
            hand->SetActive(true);
            const Tween going = MoveWorldTo(hand, end->WorldAt(), way).After(rest);
            const double shown = Clock::now + double(rest + way + rest);
            WAIT(When([shown] { return Clock::now >= shown || !Input::Fingers().empty(); }));
            going.Stop();
            hand->SetActive(false);
        }
        WAIT(Seconds(rest));
    }
}
