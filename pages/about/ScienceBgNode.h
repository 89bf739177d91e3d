#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "widgets/PanelScrollRect.h"

// Why the training is as it is: panels that turn over, one for each row of a table.
class ScienceBgNode : public Node {
public:
    FIELDS(panelItemPfb, panlItemPre, tipPfb, tipPar, panelView, bgColors)
    STATE(scienceBgConfig)
    void Init() override;
    void Open() override;
    void IntoOutLine() override;

private:
    void ShowDot(int number);

    Ref<Object> panelItemPfb, panlItemPre; // of a panel, and where its copies go
    Ref<Object> tipPfb, tipPar;            // of a dot
    Ref<PanelScrollRectCenter> panelView;
    std::vector<Color> bgColors;
    std::optional<Json> scienceBgConfig;
};

class SciencePanelItem : public Component {
public:
    FIELDS(subTitle, content, icon, bgImg)
    METHODS(InitData)
    void InitData(
        std::string_view picture, std::string_view title, std::string_view text, Color color, float rowSpacing);

private:
    Ref<Label> subTitle, content;
    Ref<Picture> icon, bgImg;
    float lineHeight = 0; // as the template has it
};
