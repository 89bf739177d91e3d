#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include <map>

class BrokenLineDiagram;
class Tab;
class TrainedPart;
struct SimpleUserInfoModel;
namespace protocol {
class Msg_S2C;
class TrainingAbilityChat;
enum Ability : int;
enum ValueButton : int;
}

// One of the parts of an ability that is trained now
class TrainedPart : public Component {
public:
    FIELDS(icon, name)
    Ref<Picture> icon;
    Ref<Label> name;
};

// How the six abilities have grown, for parents: a line of the last days for each, what is trained now, and a tip that
// stays for a week. It comes once a week, after the first days, in place of the plan.
class ValueGuidanceNode : public Node {
public:
    FIELDS(abilityItemTemplate, abilityParent, nickName, tipsTxt, TaskBtnTxt, headImage, openTaskBtn, requestNum,
        brokenLineDiagram, empty, tabs, loading, lineLoading)
    METHODS(OpenWhenDue, RefreshOrInitSimpleInfo, InitAbilitys, Choose, BrokenLineData, RequestUserTrainingAbilityS2C,
        SetTips, SetTaskBtnTxt, SendMessageRequestUserTraining, RequestUserTraninChartS2C, GetAgeText, GetAge)
    STATE(chosen, known)

    // Whether it came; `then` when it has closed.
    static bool OpenWhenDue(std::function<void()> then);

    void Init() override;
    void RequestData() override;
    void Choose(protocol::Ability ability); // whose line is seen
    void RequestUserTrainingAbilityS2C(const protocol::Msg_S2C& answer);
    void RequestUserTraninChartS2C(const protocol::Msg_S2C& answer);

private:
    void RefreshOrInitSimpleInfo(const SimpleUserInfoModel& info);
    void InitAbilitys(const std::vector<int>& ids); // what is trained now
    void SendMessageRequestUserTraining(protocol::Ability ability, int count);
    void Keep(const protocol::TrainingAbilityChat& chat);
    void BrokenLineData(const std::vector<float>& values);
    void SetTips(const std::string& groupMark);
    void GetAgeText(int age, const std::string& groupMark); // a new tip, which stays
    int GetAge() const;                                     // for which there are tips: 3 to 10
    void SetTaskBtnTxt(protocol::ValueButton kind);

    Ref<TrainedPart> abilityItemTemplate;
    Ref<Object> abilityParent;
    Ref<Label> nickName, tipsTxt, TaskBtnTxt;
    Ref<Picture> headImage;
    Ref<Object> openTaskBtn;
    int requestNum = 4; // points of a line
    Ref<BrokenLineDiagram> brokenLineDiagram;
    Ref<Object> empty, loading, lineLoading; // without a line; until all is there, and the line of another ability
    std::vector<Ref<Tab>> tabs;              // in the order of the abilities' numbers

    protocol::Ability chosen;
    std::map<int, std::vector<float>> known; // by ability
};
