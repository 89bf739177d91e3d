#include "pages/about/ScienceBgNode.h"
#include "content/Table.h"
#include "framework/MultilingualManager.h"
#include "framework/UIUtils.h"
#include "stage/Layout.h"

COMPONENT(ScienceBgNode, Node)
COMPONENT(SciencePanelItem, Component)

namespace {
struct SciencePanel {
    FIELDS(TitleId, IconId, ContentId, RowSpacing)
    std::string TitleId, IconId, ContentId;
    float RowSpacing = 1; // of the lines of the text, 1: close together
};
}
static const Table panels { "ScientificBackground", ColumnsOf<SciencePanel>() };

void ScienceBgNode::Init()
{
    HOTFIX();
    Node::Init();
    scienceBgConfig = GetJsonData("ScientificBackground");
    panelView->onItemChanged.Add(this, [this](Ref<Object> panel) { ShowDot(std::stoi(panel->name)); });
}

void ScienceBgNode::Open()
{
    HOTFIX();
    Node::Open();
    UIUtils::DestroyChildren(tipPar);
    UIUtils::DestroyChildren(panlItemPre);
    const std::vector<SciencePanel> rows =
        scienceBgConfig ? RowsOf<SciencePanel>(*scienceBgConfig) : std::vector<SciencePanel>();
    for (size_t i = 0; i < rows.size(); ++i) {
        const Ref<Object> dot = tipPfb->Copy(tipPar), panel = panelItemPfb->Copy(panlItemPre);
        dot->name = panel->name = std::to_string(i);
        panel->Find<SciencePanelItem>()->InitData(rows[i].IconId, rows[i].TitleId, rows[i].ContentId,
            bgColors.empty() ? Color() : bgColors[i % bgColors.size()], rows[i].RowSpacing);
        dot->SetActive(true);
        panel->SetActive(true);
    }
    ShowDot(0);
    Layout::Now(object);
}

void ScienceBgNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

void ScienceBgNode::ShowDot(int number)
{
    constexpr float small = 28, wide = 64;
    constexpr Color here { 0.29f, 0.2f, 0.345f }, other { 0.29f, 0.2f, 0.345f, 0.3f };
    for (const Ref<Object>& dot : tipPar->Children()) {
        const bool isHere = dot->name == std::to_string(number);
        dot->SetSize({ isHere ? wide : small, small });
        dot->Find<Picture>()->SetColor(isHere ? here : other);
    }
}

void SciencePanelItem::InitData(
    std::string_view picture, std::string_view title, std::string_view text, Color color, float rowSpacing)
{
    HOTFIX(picture, title, text, color, rowSpacing);
    icon->SetSprite(object->FindAbove<ScienceBgNode>()->GetSpriteByDefaultAB(picture));
    subTitle->SetText(MultilingualManager::GetTextDescribeFromId(title));
    if (!lineHeight)
        lineHeight = content->lineHeight;
    content->lineHeight = lineHeight * rowSpacing;
    content->SetText(MultilingualManager::GetTextDescribeFromId(text));
    bgImg->SetColor(color);
}
