/*
 * Declares the page with an assessment's results. Other code enters through the static
 * OpenTestReportNode, which replaces an open page and fills the new one; the rest serves that
 * filling.
 */
#pragma once
#include "framework/Node.h"
#include "pages/assessments/TestModels.h"
#include "stage/Label.h"
#include "stage/Picture.h"

// What came of an assessment, now or the last time
class TestReportNode : public Node {
public:
    FIELDS(smileFaceTemplate, sectionReportTemplate, starTemplate, suggestionTemplate, moreTestTemplate,
        definedStarColors, definedSuggestionColors, testInfo, image, reportText1, reportText2, smileFaceContainer,
        sectionReportContainer, reportText3Group, reportText3, groupSuggestion, suggestionContainer, groupMoreTest,
        moreTestContainer, bottomButton, shareButton)
    METHODS(OpenTestReportNode, Fill, Share)

    enum class Mode { CurrentTest, PreviousTest };
    static void OpenTestReportNode(const Tests::Report& report, Mode mode); // of the current assessment
    void Init() override;

private:
    // Meant for one call on a new page, since it adds to the containers without emptying them.
    void Fill(const Tests::Report& report);
    void Add(const Tests::Report::SectionReport& section);
    void Add(const Tests::Suggestion& suggestion, int index);
    void Add(const Tests::Model& more);
    void Share();

    // Copied for each entry; a copy is switched on after it is made.
    Ref<Object> smileFaceTemplate, sectionReportTemplate, starTemplate, suggestionTemplate, moreTestTemplate;
    // Star colours: first the missing star's, then the earned one's. Suggestions take theirs in
    // turn.
    std::vector<Color> definedStarColors, definedSuggestionColors;
    Ref<Object> testInfo, smileFaceContainer, sectionReportContainer, reportText3Group;
    Ref<Object> groupSuggestion, suggestionContainer, groupMoreTest, moreTestContainer, bottomButton, shareButton;
    Ref<Picture> image;
    Ref<Label> reportText1, reportText2, reportText3;
};
CHOICES(TestReportNode::Mode, CurrentTest, PreviousTest)
