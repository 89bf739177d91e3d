#pragma once
#include "framework/Node.h"
#include "stage/Group.h"
#include "stage/Label.h"

// Questions that parents often have: kinds, the questions of one kind, and an answer. Going back leads through them.
class HelperCenterNode : public Node {
public:
    FIELDS(TxtTitle, views, CatePanel, QuestionPanel, DetailPanel, PrefHelperCateItem, PrefHelperQueItem, TitleText,
        DetailText, asks)
    METHODS(ShowQuestions, ShowDetail, Show, AddItem)
    STATE(category)

    void Init() override;
    void Open() override;
    void IntoOutLine() override;
    void Close(bool isActiveClose) override;

private:
    void ShowQuestions(const std::string& category, const std::string& title);
    void ShowDetail(const std::string& question, const std::string& answer);
    void Show(Ref<Object> panel, std::string_view title);
    void AddItem(Ref<Object> item, Ref<Object> panel, std::string_view text, std::function<void()> way);

    Ref<Label> TxtTitle; // of what is shown
    Ref<Group> views;
    Ref<Object> CatePanel, QuestionPanel, DetailPanel;
    Ref<Object> PrefHelperCateItem, PrefHelperQueItem; // rows
    Ref<Object> asks;                                  // 亮亮, beside the kinds
    Ref<Label> TitleText, DetailText;                  // of an answer
    std::string category;                              // whose questions are shown; its title
};
