/*
 * Leads from the kinds of questions through the questions of one kind to an answer, with three
 * panels on one page. Init builds the kinds once from a table; ShowQuestions builds its rows anew
 * for the chosen kind, and ShowDetail fills in the answer. Changes of panel go through Show, and
 * Close tells from the active panel how far to step back.
 */
#include "pages/help/HelperCenterNode.h"
#include "content/Table.h"
#include "framework/BundleManager.h"
#include "framework/MultilingualManager.h"
#include "framework/UIUtils.h"
#include "net/SpeechRecognition.h"
#include "stage/Tween.h"
#include "widgets/Paragraphs.h"

COMPONENT(HelperCenterNode, Node)

namespace {
struct HelperCategory {
    FIELDS(id, languageId)
    std::string id, languageId;
};
struct HelperQuestion {
    FIELDS(categoryId, questionLanguageId, answerLanId, needsSpeech)
    std::string categoryId, questionLanguageId, answerLanId;
    bool needsSpeech = false; // It is about what only a service for speech makes possible.
};
const Table categories { "helpercategory", { { "Id" }, { "LanguageId", Table::TextId } } };
const Table questions { "helperquestion",
    { { "CategoryId", Table::Repeated, "a category", [](const std::string&) { return true; } },
        { "QuestionLanguageId", Table::TextId }, { "AnswerLanId", Table::TextId },
        { "NeedsSpeech", Table::Optional } } };

// A table that cannot be had gives no rows, so its panel gets none.
template <class Row> std::vector<Row> Read(std::string_view name)
{
    const std::optional<Json> table = BundleManager::GetCommonJsonData(name, "CommonResources");
    return table ? RowsOf<Row>(*table) : std::vector<Row>();
}
}

void HelperCenterNode::Init()
{
    HOTFIX();
    Node::Init();
    // The lambda copies the row, as the list read here is gone by the time of a tap.
    for (const HelperCategory& one : Read<HelperCategory>("helpercategory"))
        AddItem(PrefHelperCateItem, CatePanel, one.languageId, [this, one] { ShowQuestions(one.id, one.languageId); });
}

void HelperCenterNode::Open()
{
    HOTFIX();
    Node::Open();
    Show(CatePanel, "80000710000");
}

void HelperCenterNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

void HelperCenterNode::AddItem(Ref<Object> item, Ref<Object> panel, std::string_view text, std::function<void()> way)
{
    HOTFIX(item, panel, text, way);
    const Ref<Object> row = item->Copy(panel);
    row->Child("Word")->Find<Label>()->SetText(MultilingualManager::GetTextDescribeFromId(text));
    // The count includes the row just copied: the first one gets 1 and no line, the second gets 2
    // and a line.
    row->Child("Line")->SetActive(panel->ChildCount() > 1);
    row->SetActive(true);
    UIUtils::OnClick(row, std::move(way));
}

void HelperCenterNode::ShowQuestions(const std::string& id, const std::string& title)
{
    HOTFIX(id, title);
    UIUtils::DestroyChildren(QuestionPanel);
    // Questions that need speech are left out where there is no service for it. This is asked anew
    // whenever a kind is opened.
    for (const HelperQuestion& one : Read<HelperQuestion>("helperquestion"))
        if (one.categoryId == id && (!one.needsSpeech || SpeechRecognition::IsThere()))
            AddItem(PrefHelperQueItem, QuestionPanel, one.questionLanguageId,
                [this, one] { ShowDetail(one.questionLanguageId, one.answerLanId); });
    // This is the text id of the title, not the id of the kind: Close needs it to put the heading
    // back when an answer is left.
    category = title;
    Show(QuestionPanel, title);
}

void HelperCenterNode::ShowDetail(const std::string& question, const std::string& answer)
{
    HOTFIX(question, answer);
    TitleText->SetText(MultilingualManager::GetTextDescribeFromId(question));
    SetParagraphs(DetailText, MultilingualManager::GetTextDescribeFromId(answer), "\n\n");
    Show(DetailPanel, "80000710001");
}

void HelperCenterNode::Show(Ref<Object> panel, std::string_view title)
{
    HOTFIX(panel, title);
    // The given panel is shown and the other two are hidden. Close relies on this to tell where
    // the reader is.
    for (const Ref<Object>& one : { CatePanel, QuestionPanel, DetailPanel })
        one->SetActive(one == panel);
    views->object->SetAt({}); // from its beginning
    views->takesTaps = false; // The second tap of a double one is not meant for what comes.
    FadeTo(views->object, 1, 0.3f).From(0.f).Then(this, [this] { views->takesTaps = true; });
    asks->SetActive(panel == CatePanel);
    TxtTitle->SetText(MultilingualManager::GetTextDescribeFromId(title));
}

// An active close takes one step back: from an answer to the questions, from there to the kinds,
// and from the kinds out of the page. The question rows are still there, so they are not built
// again. A close that is not active leaves at once, whatever is shown.
void HelperCenterNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    if (isActiveClose && DetailPanel->IsActive())
        return Show(QuestionPanel, category);
    if (isActiveClose && QuestionPanel->IsActive())
        return Show(CatePanel, "80000710000");
    Node::Close(isActiveClose);
}
