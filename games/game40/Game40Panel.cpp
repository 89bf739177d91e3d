#include "games/game40/Game40Panel.h"
#include "framework/AudioManager.h"
#include "framework/MultilingualManager.h"
#include "framework/Native.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "games/framework/Answer.h"
#include "net/SpeechRecognition.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Microphone.h"
#include "stage/Tween.h"
#include "utils/WavUtility.h"
#include "widgets/UiEventListener.h"
#include <algorithm>

COMPONENT(Game40Panel, Component)

static void Tell(std::string_view textId)
{
    constexpr float seconds = 3;
    TipManager::OpenTip(TipType::SimpleTip, MultilingualManager::GetTextDescribeFromId(textId), seconds);
}

void Game40Panel::Created()
{
    const Ref<UiEventListener> held = UiEventListener::Get(button->object);
    held->onDown.Add(this, [this](Ref<Object>) { Down(); });
    held->onUp.Add(this, [this](Ref<Object>) { Up(); });
    UiEventListener::Get(ResetBtn)->onClick.Add(this, [this](Ref<Object>) {
        if (state == State::Ready)
            PlayWord();
    });
}

void Game40Panel::Disabled()
{
    if (state == State::Recording)
        Microphone::Stop();
}

void Game40Panel::Open(const Game40Word& asked)
{
    HOTFIX(asked);
    word = asked;
    picture->Init(word);
    text->SetText(word.Name);
    object->SetActive(true);
    AudioManager::Instance()->PauseMusic();
    ScaleTo(object->Child("Sheet"), 1, 0.4f).From(0.86f).With(Ease::Pop);
    PlayWord();
}

void Game40Panel::Change(State now)
{
    state = now;
    button->SetSprite(now == State::Recording ? pressed : now == State::Ready ? normal : busy);
    levels->SetActive(now == State::Recording);
    waves->SetActive(now == State::Judging);
}

// The button sleeps meanwhile, or it would record the app's own voice.
void Game40Panel::PlayWord()
{
    HOTFIX();
    Change(State::Sleeping);
    const auto say = [](const std::string& name, const char* folder) {
        const Ref<Sound> said = AudioManager::Instance()->PlayTempSound(name, folder);
        return said ? said->Length() : 0;
    };
    constexpr float pause = 0.2f;
    After(say("game40_" + word.Name, "Game/SingleGame/SingleGame40") + pause, [this, say] {
        if (std::exchange(isExplained, true))
            return Change(State::Ready);
        After(say("Game40Hold", "CommonResources") + pause, [this] { Change(State::Ready); });
    });
}

// ---- The child speaks ----

static bool MayListen() { return NativePermissionTool::HasPermission(PermissionCode::MICROPHONE); }

Routine Game40Panel::AskForMicrophone()
{
    HOTFIX_ROUTINE();
    const auto isAnswered = std::make_shared<bool>(false);
    Native::Listen("Game40Panel", "MicrophonePermission", [isAnswered](const std::string&) { *isAnswered = true; });
    if (NativePermissionTool::RequestPermission(PermissionCode::MICROPHONE, "Game40Panel", "MicrophonePermission"))
        WAIT(When([isAnswered] { return *isAnswered; }));
    if (!MayListen())
        Tell("30021040070");
}

void Game40Panel::Down()
{
    HOTFIX();
    if (state != State::Ready)
        return;
    if (!MayListen())
        return TipManager::OpenTip(
            TipType::ChooseTip, "30021040080", 0,
            [panel = Ref(this)] {
                if (panel)
                    panel->Start(panel->AskForMicrophone());
            },
            nullptr, "同意", "拒绝");
    const std::vector<std::string> devices = Microphone::Devices();
    if (devices.empty() || !Microphone::Start(devices.front()))
        return Tell("30021040070");
    pressedAt = Clock::real;
    Change(State::Recording);
}

void Game40Panel::Up()
{
    HOTFIX();
    if (state != State::Recording)
        return;
    Microphone::Stop();
    constexpr double tooShort = 0.3;
    if (Clock::real - pressedAt < tooShort) { // It was tapped, not held.
        isExplained = false;
        return PlayWord();
    }
    const Clip recording = Microphone::Recording();
    const std::optional<Clip> spoken = Create(recording.Samples(), 0, recording.Channels(), recording.Rate());
    if (!spoken)
        return void(Start(End(false)));

    Change(State::Judging);
    constexpr float patience = 15;
    const int mine = ++attempt;
    const auto judge = [self = Ref(this), mine](const std::optional<std::string>& heard) {
        if (self && self->attempt == mine && self->state == State::Judging)
            self->Judge(heard);
    };
    AfterReal(patience, [judge] { judge(std::nullopt); });
    SpeechRecognition::Recognise(WavUtility::FromAudioClip(*spoken), judge);
}

std::optional<Clip> Game40Panel::Create(std::vector<float> samples, float min, int channels, int hz)
{
    HOTFIX_STATIC(samples, min, channels, hz);
    const auto isHeard = [min](float sample) { return std::abs(sample) > min; };
    samples.erase(std::find_if(samples.rbegin(), samples.rend(), isHeard).base(), samples.end());
    samples.erase(samples.begin(), std::ranges::find_if(samples, isHeard));
    return samples.empty() ? std::nullopt : std::optional(Clip::Of("TempClip", std::move(samples), channels, hz));
}

void Game40Panel::Judge(const std::optional<std::string>& heard)
{
    HOTFIX(heard);
    if (heard)
        return void(Start(End(word.WasSaid(*heard))));
    Tell("30021040050");
    Change(State::Ready);
    onFailed();
}

// First the thing itself answers: it nods, or sways as all do that are wrong.
Routine Game40Panel::End(bool wasSaid)
{
    HOTFIX_ROUTINE(wasSaid);
    constexpr float nod = 0.12f, far = 40;
    Change(State::Sleeping);
    const Ref<Object> thing = picture->object;
    const Vec2 home = thing->At(), down = home - Vec2 { 0, far };
    if (wasSaid)
        Sequence(
            MoveTo(thing, down, nod), MoveTo(thing, home, nod), MoveTo(thing, down, nod), MoveTo(thing, home, nod));
    WAIT(Seconds(ShowAnswer(wasSaid ? Answer::Right : Answer::Wrong, thing)));
    object->SetActive(false);
    AudioManager::Instance()->ResumeMusic();
    onEnd(wasSaid);
}
