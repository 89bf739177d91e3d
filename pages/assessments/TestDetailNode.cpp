#include "pages/assessments/TestDetailNode.h"
#include "framework/NodeManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/assessments/TestManager.h"
#include "pages/assessments/TestReportNode.h"
#include "widgets/UiEventListener.h"
#include <charconv>

COMPONENT(TestDetailNode, Node)

static int NumberOf(const std::string& text)
{
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

void TestDetailNode::OpenTestDetailNode(const protocol::RequestSurveyDetail_S2C& answer)
{
    HOTFIX_STATIC(answer);
    NodeManager::CloseNode<TestReportNode>(false); // It led here.
    NodeManager::CloseNode<TestDetailNode>(false);
    const Ref<TestDetailNode> node = NodeManager::OpenNode<TestDetailNode>();
    if (!node)
        return;
    std::optional<Tests::Report> last = Tests::Report::Read(answer.testreport());
    if (last && last->id != TestManager::Current().id)
        last.reset();
    TestManager::ReportQueryID = last ? NumberOf(answer.testreportid()) : 0;
    node->SetReport(std::move(last));
}

void TestDetailNode::Init()
{
    HOTFIX();
    Node::Init();
    if (*TestManager::CurrentModel)
        Fill();
    UiEventListener::Get(expandButton, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Expand(); });
    UiEventListener::Get(seePreviousReportButton, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        OnSeePreviousReportButtonClick();
    });
    UiEventListener::Get(bottomButton, "ButtonClick")->onClick.Set(this, [](Ref<Object>) { TestManager::DoTest(); });
}

void TestDetailNode::OnSeePreviousReportButtonClick()
{
    HOTFIX();
    if (report)
        TestReportNode::OpenTestReportNode(*report, TestReportNode::Mode::PreviousTest);
}

void TestDetailNode::Open()
{
    HOTFIX();
    *TestManager::CurrentModel ? Node::Open() : TestManager::Refuse(*this);
}

void TestDetailNode::Fill()
{
    HOTFIX();
    const Tests::Model& model = TestManager::Current();
    MainColorSubscriber::SetAll(*object, model.color);
    testName->SetText("@" + model.name);
    icon->SetSprite(TestManager::Picture(model.picture));
    questionCount->SetText(std::to_string(model.QuestionCount()));
    expectedDurationToFinish->SetText(model.duration);

    const auto add = [](Ref<Object> made, Ref<Object> container) {
        const Ref<Object> one = made->Copy(container);
        one->SetActive(true);
        return one;
    };
    for (const std::string& text : model.introductions)
        add(introductionTemplate, introductionContainer)->Find<Label>()->SetText("@" + text);
    introductionContainer->SetActive(!model.introductions.empty());

    const size_t theories = std::min(model.theoryIcons.size(), model.theoryTexts.size());
    for (size_t i = 0; i < theories; ++i) {
        const Ref<Object> theory = add(theoryTemplate, theoryContainer);
        theory->Child("Icon")->Find<Picture>()->SetSprite(TestManager::Picture(model.theoryIcons[i]));
        theory->Child("Name")->Find<Label>()->SetText("@" + model.theoryTexts[i]);
    }
    groupTheory->SetActive(theories > 0);

    groupDetails->SetActive(!model.details.empty());
    shortDetails->SetText("@" + model.details);
    longDetails->SetText("@" + model.details);
    if (shortDetails->PreferredHeight() <= shortDetails->object->Size().y)
        Expand(); // There is no more to it.
}

void TestDetailNode::Expand()
{
    HOTFIX();
    shortDetails->object->SetActive(false);
    expandButton->SetActive(false);
    longDetails->object->SetActive(true);
}

void TestDetailNode::SetReport(std::optional<Tests::Report> last)
{
    HOTFIX(last);
    report = std::move(last);
    seePreviousReportButton->SetActive(report.has_value());
    if (report)
        testName->object->SetAt({ -70, testName->object->At().y }); // beside the button
}
