/*
 * Leads through one assessment: it shows each question with its options, judges the chosen option
 * indexes into a report and sends that off. The routine started by Open drives it. It sets
 * isActive and waits; a tap reaches Answer, which stores the index and clears isActive, and the
 * routine goes on. Send then hands the report to the detail and report pages, or ends in
 * OfferRetry, which can call Send again. Close asks first while only some of the questions are
 * answered.
 */
#include "pages/assessments/TestNode.h"
#include "account/UserInfoModel.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/assessments/TestDetailNode.h"
#include "pages/assessments/TestManager.h"
#include "pages/assessments/TestReportNode.h"
#include "stage/TimeNotHeld.h"
#include "stage/Tween.h"
#include "utils/Dates.h"
#include "utils/Linq.h"
#include "widgets/UiEventListener.h"
#include <algorithm>
#include <fmt/format.h>
#include <numeric>

COMPONENT(TestOption, Component)
COMPONENT(TestNode, Node)

void TestOption::Init(const std::string& text)
{
    HOTFIX(text);
    words->SetText("@" + text);
}

void TestOption::Choose()
{
    HOTFIX();
    chosen->SetActive(true);
    words->SetColor({});
}

void TestNode::Init()
{
    HOTFIX();
    Node::Init();
    // Null when no assessment is current. Open then refuses, so nothing up to that point may rely
    // on the model.
    model = *TestManager::CurrentModel;
    if (!model)
        return;
    MainColorSubscriber::SetAll(*object, model->color);
    testName->SetText("@" + model->name);
    questionCount->SetText(std::to_string(model->QuestionCount()));
}

void TestNode::Open()
{
    HOTFIX();
    if (!model) // Opened by its name alone
        return TestManager::Refuse(*this);
    Node::Open();
    Start(Test());
}

std::vector<int> TestNode::Shuffle(std::vector<int> order)
{
    HOTFIX(order);
    return order;
}

// One round of the loop for each question, then the judging and sending. It holds pointers into
// the model's sections, so these must stay in place while it runs.
Routine TestNode::Test()
{
    HOTFIX_ROUTINE();
    std::vector<const Tests::Question*> questions;
    for (const Tests::Section& section : model->sections)
        for (const Tests::Question& question : section.questions)
            questions.push_back(&question);
    std::vector<int> order(questions.size());
    std::iota(order.begin(), order.end(), 0);
    // Another order is taken only if it has each index exactly once: for three questions {2, 0, 1}
    // is taken and {0, 0, 2} is not. Otherwise an index could lie outside questions, or a question
    // could go unasked and keep its −1.
    if (const std::vector<int> other = Shuffle(order); std::ranges::is_permutation(other, order))
        order = other;
    answers.assign(questions.size(), -1);

    double seconds = 0;
    for (const int index : order) {
        const Tests::Question& question = *questions[index];
        CurrentQuestionIndex = index;
        if (answered == 0) {
            ShowQuestion(question);
            ShowOptions(question, 1);
        } else {
            // The copy keeps the old words, so the card itself can take the next question before
            // the old one has folded away.
            const Ref<Object> old = card->Copy(turning);
            ShowQuestion(question);
            WAIT(TurnPage(old));
            ShowOptions(question, answered + 1);
            WAIT(FlyIn());
        }
        // Set only after the animations: until then Answer ignores taps on options that are still
        // flying in.
        isActive = true;
        const double since = TimeNotHeld();
        WAIT(While([this] { return isActive; }));
        // Adds up the waits for answers alone, without the page turning between them.
        seconds += TimeNotHeld() - since;
        ++answered;
    }

    TestReportModel = Tests::Judge(*model, answers);
    TestReportModel.userID = UserInfoModel::Instance().simple.userId;
    // Cut down to the start of the day; the hour is not kept.
    TestReportModel.millisecondTimeStamp =
        MiscUtils::DateTimeToTimestampInMilliseconds(std::chrono::floor<std::chrono::days>(Now()));
    answerTime = fmt::format("{:.2f}", seconds);
    Send();
}

void TestNode::ShowQuestion(const Tests::Question& question)
{
    HOTFIX(question);
    stem->SetText("@" + question.text);
    questionImage->SetSprite(Linq::Random(definedQuestionSprites));
}

void TestNode::ShowOptions(const Tests::Question& question, int number)
{
    HOTFIX(question, number);
    constexpr float distance = 164;
    questionIndex->SetText(std::to_string(number));
    for (const Ref<TestOption>& old : Options)
        old->object->Destroy();
    Options.clear();
    for (const std::string& text : question.options) {
        const int index = int(Options.size());
        const Ref<TestOption> option = optionTemplate->object->Copy(optionContainer)->Find<TestOption>();
        // Each option lies 164 below the one before, so the third, index 2, is 328 below the
        // template.
        option->object->SetAt(optionTemplate->object->At() - Vec2 { 0, distance * index });
        option->object->SetActive(true);
        option->Init(text);
        UiEventListener::Get(option->object, "ButtonClick")->onClick.Set(this, [=, this](Ref<Object>) {
            Answer(option, index);
        });
        Options.push_back(option);
    }
}

// The old card goes over the top, and 亮亮 ducks.
Routine TestNode::TurnPage(Ref<Object> old)
{
    // The old card's height goes from 1 to 0 in 0.28 s, then to −0.17 in 0.12 s with its Reverse
    // side switched on, as if it tipped over. The mascot's moves are not waited for, but have the
    // same lengths and so keep in step. Its place is read before the first move, so that the
    // second can bring it back.
    constexpr float fold = 0.28f, unfold = 0.12f, dip = 20, behind = 0.17f;
    const Vec2 place = mascot->At();
    const auto look = [&](float eyesOpen, Vec2 at, float seconds) {
        for (const Ref<Object>& eye : eyes)
            ScaleTo(eye, { 1, eyesOpen, 1 }, seconds);
        MoveTo(mascot, at, seconds);
    };
    look(0, place - Vec2 { 0, dip }, fold);
    WAIT(ScaleTo(old, { 1, 0, 1 }, fold).With(Ease::In));
    old->Child("Reverse")->SetActive(true);
    look(1, place, unfold);
    WAIT(ScaleTo(old, { 1, -behind, 1 }, unfold));
    old->Destroy();
}

Routine TestNode::FlyIn()
{
    // With four options, these start at 0, 0.1, 0.2 and 0.3 s and the counter at 0.3 + 0.25 = 0.55
    // s. The last move then ends at 1.05 s.
    constexpr float way = 400, time = 0.5f, apart = 0.1f, afterLast = 0.25f;
    std::vector<Tween> moves;
    const auto fly = [&](Ref<Object> piece, float later) {
        // Where the piece lies now is its goal; the tween starts it 400 lower.
        const Vec2 place = piece->At();
        moves.push_back(MoveTo(piece, place, time).After(later).From(place - Vec2 { 0, way }));
        moves.push_back(FadeTo(piece, 1, time).After(later).From(0));
    };
    for (size_t i = 0; i < Options.size(); ++i)
        fly(Options[i]->object, apart * float(i));
    fly(counter, apart * (float(Options.size()) - 1) + afterLast);
    WAIT(Together(moves));
}

// The first tap clears isActive, so a second one cannot change the answer. The index is stored at
// the question's place in the model, whatever the order of asking.
void TestNode::Answer(Ref<TestOption> option, int index)
{
    HOTFIX(option, index);
    if (!isActive)
        return;
    Options.at(size_t(index))->Choose();
    isActive = false;
    answers[CurrentQuestionIndex] = index;
}

// ---- The end ----

void TestNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    // The test of answered comes first: it is still 0 when Open has refused for want of a model,
    // and the null model is then not touched.
    const bool isMidway = answered > 0 && answered < model->QuestionCount();
    if (!isActiveClose || !isMidway || isGivenUp)
        return Node::Close(isActiveClose);
    // Agreeing sets isGivenUp and calls Close again, which then passes the test above.
    TipManager::OpenTip(TipType::ChooseTip, "30012000669", 0, [node = Ref(this)] {
        if (!node)
            return;
        node->isGivenUp = true;
        node->Close(true);
    });
}

void TestNode::Send()
{
    HOTFIX();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_USER_SURVEY_RESULT_C2S);
    protocol::ReportUserSurveyResult_C2S& result = *msg.mutable_reportusersurveyresult();
    result.set_surveyid(TestReportModel.id);
    result.set_testreport(TestReportModel.Write());
    result.set_answertime(answerTime);
    MessageProcessor::Await(
        this, msg,
        [this](const protocol::Msg_S2C& answer) {
            if (IsClosing())
                return;
            TipManager::Instance()->CloseTipByType(TipType::ChooseTip); // It came late.
            // Must be set before the report page opens, because that page's Init reads it to
            // decide on the share button.
            TestManager::ReportQueryID = answer.reportusersurveyresult().id();
            if (const Ref<TestDetailNode> detail = NodeManager::GetNode<TestDetailNode>())
                detail->SetReport(TestReportModel);
            Close(false);
            TestReportNode::OpenTestReportNode(TestReportModel, TestReportNode::Mode::CurrentTest);
        },
        [this] { OfferRetry(); }, { .refused = [this](const protocol::CommonResult_S2C&) { OfferRetry(); } });
}

void TestNode::OfferRetry()
{
    HOTFIX();
    if (IsClosing())
        return;
    // Builds the handler for either button. The node is checked again at the tap, as it may be
    // gone by then. Each question has been answered at this stage, so Close(true) does not ask
    // once more.
    const auto answer = [node = Ref(this)](bool isAgain) {
        return [=] {
            if (node)
                isAgain ? node->Send() : node->Close(true);
        };
    };
    TipManager::OpenTip(
        TipType::ChooseTip, "测评结果还没有送到，再试一次吗？", 0, answer(true), answer(false), "重试", "退出");
}
