#include "pages/evaluation/EvaQuestion.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/SequenceAnimation.h"
#include "widgets/UiEventListener.h"

COMPONENT(EvaQuestionAnswer, Component)
COMPONENT(EvaQuestion, Component)

void EvaQuestionAnswer::SetRead(bool isRead) { readImage->SetActive(isRead); }
void EvaQuestionAnswer::SetChosen() { SeletedImage->SetActive(true); }

void EvaQuestion::Created()
{
    pictures = BundleManager::GetSpriteBundle("DeepEvaluation", "CommonResources");
    for (const Ref<Object>& button : replay)
        UiEventListener::Get(button)->onClick.Add(this, [this](Ref<Object>) { PlayAudio(); });
}

// ---- What is asked ----

void EvaQuestion::SetData(const EvaQuestionEntity& question)
{
    HOTFIX(question);
    StopAudio();
    entity = question;
    questionText->SetText(entity.question);
    const bool hasPicture = !entity.questionImage.empty();
    picture->object->SetActive(hasPicture);
    spoken->SetActive(!hasPicture);
    replay.front()->SetActive(hasPicture); // The other one is larger.
    if (hasPicture)
        picture->SetSprite(BundleManager::GetSprite(entity.questionImage, pictures));

    UIUtils::DestroyChildren(answerParent);
    answers.clear();
    for (size_t i = 0; i < entity.answers.size(); ++i) {
        const Ref<Object> made = AnswerTemplate->Copy(answerParent);
        made->SetActive(true);
        answers.push_back(made->Find<EvaQuestionAnswer>());
        answers.back()->SetData(entity.answers[i]);
        UiEventListener::Get(made)->onClick.Add(this, [this, i](Ref<Object>) { AnswerClick(i); });
    }
    constexpr float row = 155, below = 40, withPicture = 760, withoutPicture = 620;
    const float above = hasPicture ? withPicture : withoutPicture;
    answerParent->SetAt({ 0, sheet->At().y - above });
    sheet->SetSize({ sheet->Size().x, above + row * float(answers.size()) + below });
}

void EvaQuestion::AnswerClick(size_t option)
{
    HOTFIX(option);
    if (std::exchange(IsChoose, true))
        return;
    StopAudio();
    answers.at(option)->SetChosen();
    onAnswer(option);
}

// ---- Its voice ----

void EvaQuestion::PlayAudio()
{
    HOTFIX();
    StopAudio();
    for (const Ref<SequenceAnimation>& speaker : speakers)
        if (speaker->object->IsShown())
            speaker->Play(true);
    reading = Start(ReadAloud());
}

void EvaQuestion::StopAudio()
{
    HOTFIX();
    Stop(reading);
    voice->Stop();
    for (const Ref<SequenceAnimation>& speaker : speakers)
        speaker->Stop();
    for (const Ref<EvaQuestionAnswer>& answer : answers)
        answer->SetRead(false);
}

Routine EvaQuestion::ReadAloud()
{
    constexpr float pause = 0.35f;
    const auto read = [this](std::string_view clip) {
        const Ref<AudioManager> audio = AudioManager::Instance();
        voice->SetVolume(audio->GetSoundVolume());
        voice->SetMuted(audio->GetSoundMute());
        voice->Play(audio->GetAudioByType(clip, "CommonResources", AudioManager::SoundType::Sound));
        return Seconds(std::max(voice->Length(), 0.5f) + pause);
    };
    for (const std::string& clip : entity.questionAsk)
        WAIT(read(clip));
    for (size_t i = 0; i < answers.size() && i < entity.answersAsk.size(); ++i) {
        answers[i]->SetRead(true);
        WAIT(read(entity.answersAsk[i]));
        answers[i]->SetRead(false);
    }
    StopAudio();
}

// ---- It comes and goes ----

constexpr float besideScreen = 1500, sliding = 0.4f;

void EvaQuestion::SlideIn()
{
    HOTFIX();
    object->SetActive(true);
    Tween::StopAll(*object);
    MoveTo(this, {}, sliding).From(Vec2 { besideScreen, 0 }).Then(this, [this] { IsChoose = false; });
}

void EvaQuestion::SlideOut()
{
    HOTFIX();
    MoveTo(this, { -besideScreen, 0 }, sliding).Then(this, [this] { object->SetActive(false); });
}
