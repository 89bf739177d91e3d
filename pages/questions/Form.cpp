// The written questions: who answers, about whom, a small tree of questions about the child, its language and its aim
#include "content/Table.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/agreement/AgreementNode.h"
#include "pages/questions/FormPanels.h"
#include "pages/questions/QuestionsAssessedPage.h"
#include "utils/StringUtils.h"
#include "widgets/UiEventListener.h"

using Util::StringUtils::Split;

static const Table ages { "questionageconfig", { { "AgeGroup", Table::Number }, { "QuestionId", Table::Number } } };
static const Table questions { "questionassessconfig",
    { { "Id", Table::Number }, { "ProblemTitle", Table::TextId }, { "Problem", Table::TextId },
        { "Subheading", Table::TextId }, { "Colour" }, { "Answer" }, { "AnswerA" }, { "AnswerB" }, { "QuestionType" },
        { "Picture" } } };

void QuestionsAssessedPage::LoadTables()
{
    const auto texts = [](const Json& row, const char* column) { return row.TryGetString(column, ""); };
    if (const auto table = GetJsonData("questionageconfig"))
        for (const Json& row : table->Rows())
            ageFollowQuestions.emplace_back(row.TryGetInt("AgeGroup", 1), row.TryGetInt("QuestionId", 0));
    if (const auto table = GetJsonData("questionassessconfig"))
        for (const Json& row : table->Rows()) {
            QuestionModel model { .id = row.TryGetInt("Id", 0),
                .questionTxtId = texts(row, "ProblemTitle"),
                .questionSubTxtId = texts(row, "Problem"),
                .powerTxt = texts(row, "Subheading"),
                .questionIconName = texts(row, "Picture"),
                .color = texts(row, "Colour"),
                .answerContentIds = Split(texts(row, "Answer"), ';') };
            for (const char* column : { "AnswerA", "AnswerB" }) {
                std::vector<int>& follow = model.answerFollowQuestions.emplace_back();
                for (const std::string& id : Split(texts(row, column), ','))
                    follow.push_back(std::atoi(id.c_str()));
                if (!follow.empty() && follow[0] == 0)
                    follow.clear();
            }
            const std::vector<std::string> type = Split(texts(row, "QuestionType"), ',');
            if (!type.empty())
                model.questionType = std::atoi(type[0].c_str());
            if (type.size() > 1)
                model.limitAnswerCount = std::atoi(type[1].c_str());
            questionModels[model.id] = model;
        }
}

void QuestionsAssessedPage::InitForm()
{
    UiEventListener::Get(startBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { StartBtnClick(); });
    const auto shows = [this](Ref<Object> link, const char* title, const char* content) {
        UiEventListener::Get(link)->onClick.Set(
            this, [=](Ref<Object>) { AgreementNode::ShowAgreement(title, content, false); });
    };
    shows(btnAgreement, "30012000180", "30013000230");
    shows(btnPrivacy, "30012000160", "30013000240");
    LoadTables();
}

void QuestionsAssessedPage::StartBtnClick()
{
    HOTFIX();
    PlayPanelAnim(firstPnlAnim, sexPnlAnim);
    topProgress->SetActive(true);
    RefreshProgress(0);
}

// No finger reaches either of them until the next one has come.
void QuestionsAssessedPage::PlayPanelAnim(Ref<UISwitchAnimation> last, Ref<UISwitchAnimation> next)
{
    HOTFIX(last, next);
    ShowMask(true);
    last->PlayExitAnimation([last] { last->object->SetActive(false); });
    next->object->SetActive(true);
    next->PlayEnterAnimation([this] { ShowMask(false); });
}

// ---- The tree of questions ----

Ref<UISwitchAnimation> QuestionsAssessedPage::AskQuestion(int id, bool isFirst)
{
    const Ref<QuestionPnlItem> item = questionItemPf->object->Copy(questionPnl)->Find<QuestionPnlItem>();
    item->page = this;
    item->InitQuestion(questionModels.at(id), isFirst);
    return item->uiSwitchAnim;
}

void QuestionsAssessedPage::LoadQuestion(protocol::AgeType ageType)
{
    HOTFIX(ageType);
    const auto group =
        std::ranges::find_if(ageFollowQuestions, [&](const auto& group) { return group.first >= ageType; });
    const auto youngest = std::ranges::find(ageFollowQuestions, 1, &std::pair<int, int>::first);
    const int first = group != ageFollowQuestions.end() ? group->second
        : youngest != ageFollowQuestions.end()          ? youngest->second
                                                        : ageFollowQuestions.at(0).second;
    RefreshProgress(2);
    PlayPanelAnim(agePnlAnim, AskQuestion(first, true));
}

void QuestionsAssessedPage::ChangeQuestion(const Answer& answer, bool isRefreshFollow, Ref<UISwitchAnimation> last)
{
    HOTFIX(answer, isRefreshFollow, last);
    resultAnswer.push_back(answer);
    if (!isRefreshFollow && !followQuestions.empty())
        followQuestions.erase(followQuestions.begin());
    if (followQuestions.empty())
        AskLanguage(last);
    else
        PlayPanelAnim(last, AskQuestion(followQuestions[0], false));
}

void QuestionsAssessedPage::SkipQuestions(int question, Ref<UISwitchAnimation> last)
{
    HOTFIX(question, last);
    resultAnswer.push_back({ question, "跳过" });
    AskLanguage(last);
}

void QuestionsAssessedPage::AskLanguage(Ref<UISwitchAnimation> last)
{
    RefreshProgress(3);
    PlayPanelAnim(last, languageAnim);
}

void QuestionsAssessedPage::RequestUserAnswerC2S(bool isAnswered)
{
    HOTFIX(isAnswered);
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_USER_ANSWER_C2S);
    protocol::RequestUserAnswer_C2S& all = *msg.mutable_requestuseranswer();
    for (const auto& [question, letter] : isAnswered ? resultAnswer : std::vector<Answer>()) {
        protocol::SubjectAnswer& answer = *all.add_subjectanswer();
        answer.set_subjectid(question);
        answer.set_answerid(letter);
    }
    MessageProcessor::SendMessage(msg);
}

void QuestionsAssessedPage::RefreshProgress(int step)
{
    HOTFIX(step);
    for (int i = 0; i < int(progressItems.size()); ++i) {
        progressItems[i]->Init(i<step, i == step, i> step);
        progressItems[i]->PlayFinishAnim(i == step - 1);
        if (size_t(i) < progressLines.size())
            progressLines[i]->Set(i < step);
    }
}
