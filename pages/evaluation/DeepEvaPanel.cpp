#include "pages/evaluation/DeepEvaPanel.h"
#include "framework/DisplayTexts.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameManager.h"
#include "stage/HotFix.h"
#include "stage/Slider.h"
#include "stage/TimeNotHeld.h"
#include "widgets/CommonAnimationNew.h"
#include <algorithm>
#include <fmt/format.h>

COMPONENT(EvaProgressItem, Component)
COMPONENT(DeepEvaPanel, Component)

void EvaProgressItem::SetColor(int ability)
{
    HOTFIX(ability);
    type = ability;
    for (const Ref<Picture>& mark : { curStatusObj, finishObj })
        mark->SetColor(RuntimeTool::BrainColor(ability)[1]);
}

void EvaProgressItem::Init(bool isFinish, bool isCur, bool isDefault)
{
    HOTFIX(isFinish, isCur, isDefault);
    finishObj->object->SetActive(isFinish);
    curStatusObj->object->SetActive(isCur);
    defaultObj->SetActive(isDefault);
    line->SetActive((isFinish || isCur) && object->Index() > 0);
}

void DeepEvaPanel::Created()
{
    for (const Ref<EvaQuestion>& question : Questions)
        question->onAnswer.Add<&DeepEvaPanel::OnAnswer>(this);
}

void DeepEvaPanel::Begin(std::vector<EvaQuestionEntity> questions)
{
    HOTFIX(questions);
    evaluation.Begin(std::move(questions));
    InitProgress();
    began = TimeNotHeld();
    ShowQuestion(0);
}

void DeepEvaPanel::InitProgress()
{
    HOTFIX();
    UIUtils::DestroyChildren(progressPar);
    abilities = EvaQuestionManager::GetTypeList(evaluation.lists);
    evaProgressItems.clear();
    for (const int ability : abilities) {
        const Ref<Object> made = evaProgressPfb->Copy(progressPar);
        made->SetActive(true);
        evaProgressItems.push_back(made->Find<EvaProgressItem>());
        evaProgressItems.back()->SetColor(ability);
    }
}

void DeepEvaPanel::SetTitle(int ability)
{
    HOTFIX(ability);
    titleText->SetText(SingleGameManager::Instance().GetGameAbilityNameById(std::to_string(ability)));
}

void DeepEvaPanel::ShowQuestion(size_t number)
{
    HOTFIX(number);
    current = number;
    const EvaQuestionEntity& question = evaluation.lists.at(number);
    SetTitle(question.questionType);
    evaCountTxt->SetText(fmt::format("{}/{}", number + 1, evaluation.lists.size()));
    const auto now = std::ranges::find(abilities, question.questionType) - abilities.begin();
    for (int i = 0; i < std::ssize(evaProgressItems); ++i)
        evaProgressItems[i]->Init(i < now, i == now, now < i);

    const Ref<EvaQuestion> next = Questions.at(number % Questions.size());
    next->object->SetActive(true);
    next->SetData(question);
    asker->SetActive(next->LeavesRoomFor(*asker));
    next->SlideIn();
    next->PlayAudio();
}

void DeepEvaPanel::OnAnswer(size_t option)
{
    HOTFIX(option);
    constexpr float seen = 0.5f; // The child sees what it has chosen.
    evaluation.AnswerQuestion(current, option);
    After(seen, [this] { ShowNextQuestion(); });
}

void DeepEvaPanel::ShowNextQuestion()
{
    HOTFIX();
    if (current + 1 == evaluation.lists.size())
        return onFinish();
    Questions.at(current % Questions.size())->SlideOut();
    ShowQuestion(current + 1);
}

void DeepEvaPanel::StopMusic()
{
    HOTFIX();
    for (const Ref<EvaQuestion>& question : Questions)
        if (question->object->IsShown())
            question->StopAudio();
}

float DeepEvaPanel::TimeSpent() const { return float(TimeNotHeld() - began); }

// ---- For modules ----

void DeepEvaPanel::TimeEndAnswerQuestion(int question)
{
    HOTFIX(question);
    StopMusic();
    onFinish();
}

void DeepEvaPanel::SetProgressInitValue(float most)
{
    HOTFIX(most);
    EvaProgressBar->SetMost(most);
}

void DeepEvaPanel::ProgressUp()
{
    HOTFIX();
    EvaProgressBar->SetValue(EvaProgressBar->Value() + 1);
}

Routine DeepEvaPanel::ProgressAnimationEnd()
{
    HOTFIX_ROUTINE();
    constexpr float turns = 4, filled = 0.5f;
    finishAnim->Find<Picture>()->SetFilled(0);
    RoundAnim->object->SetActive(true);
    RoundAnim->isLoop = true;
    RoundAnim->PlayAll();
    WAIT(Seconds(turns));
    RoundAnim->isLoop = false;
    RoundAnim->object->SetActive(false);
    finishAnim->PlayFillAmount(0);
    WAIT(Seconds(filled));
    ReportNodeOpen();
}

void DeepEvaPanel::PlayProgressAnimationEnd()
{
    HOTFIX();
    Start(ProgressAnimationEnd());
}

void DeepEvaPanel::ReportNodeOpen() { HOTFIX(); }
