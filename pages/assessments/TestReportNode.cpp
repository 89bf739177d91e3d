/*
 * Builds the report page of an assessment out of templates. OpenTestReportNode makes a new page,
 * whose Init connects the buttons, and then has Fill copy a template into its container for each
 * smiley, section, suggestion and further test. Groups without contents are hidden. The report
 * brings the results, while picture, colour and further tests come from the current assessment, so
 * the two have to belong together.
 */
#include "pages/assessments/TestReportNode.h"
#include "account/UserInfoModel.h"
#include "framework/Doors.h"
#include "framework/NodeManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/assessments/TestManager.h"
#include "utils/Linq.h"
#include "widgets/UiEventListener.h"

COMPONENT(TestReportNode, Node)

void TestReportNode::OpenTestReportNode(const Tests::Report& report, Mode mode)
{
    HOTFIX_STATIC(report, mode);
    // Fill adds copies and removes none, so a page that is already open gives way to a new one
    // instead of being filled twice.
    NodeManager::CloseNode<TestReportNode>(false);
    if (const Ref<TestReportNode> node = NodeManager::OpenNode<TestReportNode>()) {
        node->testInfo->SetActive(mode == Mode::CurrentTest);
        node->Fill(report);
    }
}

void TestReportNode::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(bottomButton, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Close(true); });
    UiEventListener::Get(shareButton, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Share(); });
    // Decided once, when the page opens, so ReportQueryID must have its value by then. The button
    // is hidden while that is 0 or when there is no share page.
    shareButton->SetActive(!Doors::SharePage().empty() && *TestManager::ReportQueryID);
}

static Ref<Object> CopyOf(Ref<Object> made, Ref<Object> container)
{
    const Ref<Object> copy = made->Copy(container);
    copy->SetActive(true);
    return copy;
}

// An empty id stays empty instead of turning into a lone @.
static std::string TextOf(const std::string& id) { return id.empty() ? "" : "@" + id; }

void TestReportNode::Fill(const Tests::Report& report)
{
    HOTFIX(report);
    const Tests::Model& model = TestManager::Current();
    image->SetSprite(TestManager::Picture(model.picture));
    reportText1->SetText(TextOf(report.head));
    reportText2->object->SetActive(!report.textResult.empty());
    reportText2->SetText("@" + report.textResult);
    smileFaceContainer->SetActive(report.smileFaceResult > 0);
    for (int i = 0; i < report.smileFaceResult; ++i)
        CopyOf(smileFaceTemplate, smileFaceContainer);
    for (const Tests::Report::SectionReport& section : report.questionSectionReportResults)
        Add(section);

    reportText3Group->SetActive(!report.explanation.empty());
    reportText3->SetText("@" + report.explanation);
    groupSuggestion->SetActive(!report.suggestions.empty());
    for (size_t i = 0; i < report.suggestions.size(); ++i)
        Add(report.suggestions[i], int(i));

    std::vector<int> others = model.moreTestPool;
    const bool isOlder = UserInfoModel::Instance().simple.ageType == protocol::AGE_TYPE_7_10;
    const int otherAge = isOlder ? protocol::AGE_TYPE_3_6 : protocol::AGE_TYPE_7_10;
    // For a child of 7 to 10 the tests for 3 to 6 drop out, for any other child those for 7 to 10.
    // This works on a copy, so the model keeps its whole pool.
    std::erase_if(others, [otherAge](int id) { return TestManager::GetModel(id)->age == otherAge; });
    // If three are wanted and two are left, two are shown; with none left the group is hidden.
    const int count = std::min(model.moreTestCount, int(others.size()));
    groupMoreTest->SetActive(count > 0);
    for (int other : Linq::Enumerable::TakeRandom(others, count))
        Add(*TestManager::GetModel(other));
    MainColorSubscriber::SetAll(*object, model.color);
}

// Goes around when the index is past the end: of three colours, index 4 takes the second, as 4 % 3
// = 1. The grey for an empty list also avoids a division by 0.
static Color OneOf(const std::vector<Color>& colors, size_t index)
{
    constexpr Color grey { 0.5f, 0.5f, 0.5f };
    return colors.empty() ? grey : colors[index % colors.size()];
}

void TestReportNode::Add(const Tests::Report::SectionReport& section)
{
    const Ref<Object> line = CopyOf(sectionReportTemplate, sectionReportContainer);
    line->Child("Name")->Find<Label>()->SetText(TextOf(section.name));
    // The comparison gives the colour's index, 1 for an earned star and 0 for a missing one. Two
    // stars out of three take the colours 1, 1, 0.
    for (int i = 0; i < section.starCountMaxValue; ++i)
        CopyOf(starTemplate, line->Child("Stars"))
            ->Find<Picture>()
            ->SetColor(OneOf(definedStarColors, i < section.starCount));
}

void TestReportNode::Add(const Tests::Suggestion& suggestion, int index)
{
    const Ref<Object> card = CopyOf(suggestionTemplate, suggestionContainer);
    card->Find<Picture>()->SetColor(OneOf(definedSuggestionColors, size_t(index)));
    card->Child("Title")->Find<Label>()->SetText(TextOf(suggestion.title));
    card->Child("Text")->Find<Label>()->SetText(TextOf(suggestion.suggestion));
}

void TestReportNode::Add(const Tests::Model& more)
{
    const Ref<Object> entry = CopyOf(moreTestTemplate, moreTestContainer);
    entry->Child("Icon")->Find<Picture>()->SetSprite(TestManager::Picture(more.icon));
    entry->Child("Name")->Find<Label>()->SetText("@" + more.name);
    UiEventListener::Get(entry, "ButtonClick")->onClick.Set(this, [id = more.id](Ref<Object>) {
        TestManager::RequestTestDetail(id);
    });
}

void TestReportNode::Share()
{
    HOTFIX();
    // The number of the report ends the link, so whoever opens it names the report by that alone:
    // 42 gives ReportQueryID=42.
    const std::string page = Doors::SharePage() + "/#/EvaluationFunction?ReportQueryID=";
    Doors::shareLink({ "测评报告", TestManager::Current().name, page + std::to_string(*TestManager::ReportQueryID),
        "我在Pellavo发现了一个很有意思的测评，你要来试试吗？" });
}
