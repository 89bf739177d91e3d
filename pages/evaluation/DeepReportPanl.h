#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"
#include "stage/Picture.h"

class BrainCreater;
class BrokenLineDiagram;
namespace protocol {
class RequestUserSurveyReport_S2C;
enum Ability : int;
}

// What an evaluation says, for the parents
class DeepReportPanl : public Component {
public:
    FIELDS(headIcon, userNameTxt, reportTimeTxt, mentalNum, gauge, scoreAnalyseTxt, timeTxt, accuracyTxt, reportDiagram,
        brain, stars, brokenLineDiagram, historyDates, historyNote, goals, alike, subUp, subDown, subY, subIcons, subs,
        suggestTxt, suggestGameItemPfb, suggestGameItemPar)
    METHODS(SetView, SetScore, SetAbilities, InitBrokenLine, SetPowerAssessTxt, SetSuggestions)

    void Created() override;
    void Enabled() override;
    void SetView(const protocol::RequestUserSurveyReport_S2C& report);

private:
    void SetScore(const protocol::RequestUserSurveyReport_S2C& report);
    void SetAbilities(const protocol::RequestUserSurveyReport_S2C& report);
    void InitBrokenLine(const protocol::RequestUserSurveyReport_S2C& report);
    void SetPowerAssessTxt(protocol::Ability best, protocol::Ability weak);
    void SetSuggestions(protocol::Ability weak);

    Ref<Picture> headIcon, gauge;
    Ref<Label> userNameTxt, reportTimeTxt, mentalNum, scoreAnalyseTxt, timeTxt, accuracyTxt;
    Ref<BrokenLineDiagram> reportDiagram, brokenLineDiagram; // how much was right; this child's earlier scores
    Ref<BrainCreater> brain;
    std::vector<Ref<Object>> stars; // of each ability, 10 to 60: the full ones over the empty ones
    std::vector<Ref<Label>> historyDates;
    Ref<Object> historyNote;        // There is but one score.
    std::vector<Ref<Object>> goals; // the best and the weakest ability, and what to do about it
    Ref<Object> alike;              // in their place when none stands out
    Ref<Label> subUp, subDown, subY;
    std::vector<Ref<Picture>> subIcons;
    std::vector<Ref<Label>> subs;
    Ref<Label> suggestTxt;
    Ref<Object> suggestGameItemPfb, suggestGameItemPar; // a game that helps, and where all of them stand
};
