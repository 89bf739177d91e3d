#include "pages/questions/QuestionCards.h"
#include "framework/MultilingualManager.h"
#include "framework/TipManager.h"
#include "pages/questions/QuestionsAssessedPage.h"
#include "stage/HotFix.h"
#include "utils/LogUtils.h"
#include "utils/StringUtils.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(AnswerBubble, Component)
COMPONENT(QuestionOptionsPnl, Component)
COMPONENT(QuestionPnlItem, Component)
COMPONENT(QuestionProgressItem, Component)

static std::string TextOf(std::string_view id) { return MultilingualManager::GetTextDescribeFromId(id); }

void AnswerBubble::Show(std::string_view answer, std::string_view letter, std::function<void()> then)
{
    HOTFIX(answer, letter, then);
    answerTxt->SetText(answer);
    answerNumTxt->SetText(letter);
    object->SetActive(true);
    anim->lastEndAction.Clear();
    if (then)
        anim->lastEndAction.Add(this, std::move(then));
    anim->Stop();
    anim->PlayAll();
}

// ---- Answers ----

void QuestionOptionsPnl::InitAllAnswerOptions(const QuestionModel& model)
{
    HOTFIX(model);
    currentQuestionModel = model;
    const bool isRadio = model.questionType == QuestionModel::Radio;
    const Ref<Object> pattern = isRadio ? radioOptionItemTemplate : checkOptionItemTemplate;
    for (int number = 1; number <= int(model.answerContentIds.size()); ++number) {
        const Ref<Object> item = pattern->Copy(optionsGroup);
        item->name = std::to_string(number);
        item->Child("Name")->Find<Label>()->SetText(TextOf(model.answerContentIds[number - 1]));
        item->Child("Letter")->Find<Label>()->SetText(NunberToChar(number));
        item->SetActive(true);
        item->Find<Toggle>()->onChange.Add(this, [this, number](bool isOn) { SelectOption(number, isOn); });
    }
    btnSure->SetActive(!isRadio);
    UiEventListener::Get(btnSure, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { OnSure(); });
}

void QuestionOptionsPnl::SelectOption(int number, bool isOn)
{
    HOTFIX(number, isOn);
    const std::string answer = TextOf(currentQuestionModel.answerContentIds.at(size_t(number - 1)));
    std::erase(picked, number);
    if (!isOn)
        return;
    picked.push_back(number);
    const bool isRadio = currentQuestionModel.questionType == QuestionModel::Radio;
    if (isRadio)
        questionPnl->page->ShowMask(true); // One answer, and one card after it.
    questionPnl->answer->Show(
        answer, NunberToChar(number), isRadio ? [this] { FinishAnswer(); } : std::function<void()>());
}

void QuestionOptionsPnl::OnSure()
{
    const int count = int(picked.size()), limit = currentQuestionModel.limitAnswerCount;
    const bool isExact = currentQuestionModel.questionType == QuestionModel::Check1;
    if (isExact ? count == limit : count >= limit)
        return FinishAnswer();
    const std::string text = TextOf(isExact ? "30012000320 " : "30012000330"); // The blank belongs to the first one.
    TipManager::OpenTip(TipType::SimpleTip, fmt::format(fmt::runtime(text), limit));
}

void QuestionOptionsPnl::FinishAnswer()
{
    HOTFIX();
    std::vector<int> follow;
    for (const int number : picked)
        if (size_t(number) <= currentQuestionModel.answerFollowQuestions.size())
            for (const int question : currentQuestionModel.answerFollowQuestions[number - 1])
                if (std::ranges::find(follow, question) == follow.end())
                    follow.push_back(question);
    if (!follow.empty())
        questionPnl->page->followQuestions = follow;
    const std::string letter = picked.empty() ? "" : NunberToChar(std::ranges::max(picked)); // Some want no answer.
    questionPnl->page->ChangeQuestion({ questionPnl->id, letter }, !follow.empty(), questionPnl->uiSwitchAnim);
}

std::string QuestionOptionsPnl::NunberToChar(int number)
{
    HOTFIX_STATIC(number);
    return number >= 1 && number <= 36 ? std::string(1, char('A' + number - 1)) : "数字不在转换范围内";
}

// ---- A question ----

void QuestionPnlItem::InitQuestion(const QuestionModel& model, bool isFirst)
{
    HOTFIX(model, isFirst);
    id = model.id;
    SetIcon(model.questionIconName);
    questionTitle->SetText(TextOf(model.questionTxtId));
    questionSubTitle->SetText(TextOf(model.questionSubTxtId));
    powerTxt->SetText(TextOf(model.powerTxt));
    SetBgColor(model.color);
    options->InitAllAnswerOptions(model);
    UiEventListener::Get(jumpBtn)->onClick.Set(this, [this](Ref<Object>) { page->SkipQuestions(id, uiSwitchAnim); });
}

void QuestionPnlItem::SetIcon(std::string_view iconName)
{
    HOTFIX(iconName);
    if (const Sprite icon = page->GetSpriteByDefaultAB(iconName))
        questionIcon->SetSprite(icon);
}

void QuestionPnlItem::SetBgColor(std::string_view colors)
{
    HOTFIX(colors);
    std::vector<std::string> codes = Util::StringUtils::Split(std::string(colors), ';');
    codes.resize(2);
    const auto read = [](std::string code, Color& color, const char* complaint) {
        std::erase(code, ' ');
        if (!Parse(Value<Color>::type, &color, "#" + code))
            LogUtils::Log(complaint);
    };
    read(codes[0], powerTxtBg->colorLeft, "左字符串解析失败");
    read(codes[1], powerTxtBg->colorRight, "右字符串解析失败");
    powerTxtBg->Refresh();
}

// ---- The way ----

void QuestionProgressItem::Init(bool isFinish, bool isCur, bool isDefault)
{
    HOTFIX(isFinish, isCur, isDefault);
    finishObj->SetActive(isFinish);
    curStatusObj->SetActive(isCur);
    defaultObj->SetActive(isDefault);
}

void QuestionProgressItem::PlayFinishAnim(bool isPlay)
{
    HOTFIX(isPlay);
    if (isPlay)
        finishAnim->PlayAll();
}
