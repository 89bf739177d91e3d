#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class BrainCreater;
class BrokenLineDiagram;
class CommonAnimation;
class Control;
class GuideTip;
class Liangliang;
class ScrollView;
class SequenceAnimation;
class Toggle;
namespace protocol {
class Msg_S2C;
class TaskItem;
}

// How high an ability is after the day, and whether it rose
class AbilityFigure : public Component {
public:
    FIELDS(value, up)
    Ref<Label> value;
    Ref<Object> up;
};

// A game of the day, with the abilities that it trains
class GrowthReportAbilityItem : public Component {
public:
    FIELDS(gameIcon, gameName, attack, tags)
    METHODS(Init)
    void Init(const protocol::TaskItem& game);

private:
    Ref<Picture> gameIcon;
    Ref<Label> gameName, attack;
    std::vector<Ref<Label>> tags;
};

// A day's report for parents: time and stars, the six abilities, the games, a spoken suggestion, and the question how
// hard the day was. The first one leads to the suggestion, and stays open while that is heard.
class GrowthReportNode : public Node {
public:
    FIELDS(brain, comparsionBrain, riseLegend, webAnim, abilityTxts, EQText, eqCheckBtn, eqHelpTip, heads, userNmaeText,
        topTimerText, sumDay1Text, finishNumText, sumTimeText, sumStarText, sumExceedUserRateText, reportDiagram,
        peerObjects, toggleEQ, suggestBtn, suggestLongTimeTxt, suggestWord, redMark, seqAnim, suggestMascot, items,
        games, noteText, warmTipText, feedBacks, bottomReportTime, scrollRect, btnDayTask, guide, jumpHand)
    METHODS(OpenGrowthReportNode, SetOnceOpen, GetOnceOpen, SetCloseAction, NormalDistribution, RefreshView, BrainData,
        InitAbilitys, Result, OnFeedBack, JumpDayTask, InitSugess, PlaySuggestion, SendMessageRequestUserAction,
        RequestUserAction, CountTime, Stop, GetTips, Orientation, SetRedMark, RefreshFeedToggle)
    STATE(source, audioTime, count, twoGuideMask)

    // then: when it has closed. One that was promised is asked for until it opens, the others while somebody waits.
    static void OpenGrowthReportNode(int day, std::function<void()> then, bool isPromised = false);

    // For modules: the plan opens today's report when it has loaded next; and what follows each report, or only the
    // next.
    static void SetOnceOpen(bool isOnce);
    static bool GetOnceOpen();
    static void SetCloseAction(std::function<void()> action, bool isOnce);

    void Init() override;
    void Open() override; // with the last report that came
    void EnterAnimationEndAction() override;
    void Close(bool isActiveClose) override;
    void RequestUserAction(const protocol::Msg_S2C& answer); // whether the first report was seen

private:
    void AskForLatest();
    void NormalDistribution();
    void RefreshView();
    void BrainData();
    void InitAbilitys(); // the day's games
    void Result(const protocol::Msg_S2C& answer);
    std::string GetTips() const;
    void OnFeedBack(int difficulty);
    void RefreshFeedToggle(Ref<Toggle> chosen); // thanks for it; no other one can be chosen
    void JumpDayTask();

    // ---- The spoken suggestion ----
    void InitSugess();
    void SetRedMark(); // while this one was not seen
    void PlaySuggestion();
    Routine CountTime();
    void Stop();

    // ---- The first report ----
    void SendMessageRequestUserAction();
    Routine Orientation();
    void EndGuide();
    bool IsHeardOut() const; // The first suggestion is not left in the middle.

    Ref<BrainCreater> brain, comparsionBrain; // how high the abilities are, and how much they rose
    std::vector<Ref<Object>> riseLegend;      // for the latter
    Ref<CommonAnimation> webAnim;
    std::vector<Ref<AbilityFigure>> abilityTxts; // in the order of their numbers
    Ref<Label> EQText;
    Ref<Object> eqCheckBtn, eqHelpTip;
    std::vector<Ref<Picture>> heads;
    Ref<Label> userNmaeText, topTimerText, sumDay1Text, finishNumText, sumTimeText, sumStarText, sumExceedUserRateText;
    Ref<BrokenLineDiagram> reportDiagram;
    std::vector<Ref<Object>> peerObjects; // hidden when there is nobody to compare with
    Ref<Toggle> toggleEQ;                 // the six abilities, with which the report begins
    Ref<Control> suggestBtn;
    Ref<Label> suggestLongTimeTxt, suggestWord;
    Ref<Object> redMark;
    Ref<SequenceAnimation> seqAnim;
    Ref<Liangliang> suggestMascot;
    std::vector<Ref<GrowthReportAbilityItem>> items;
    Ref<Object> games;
    Ref<Label> noteText; // what the server says about the abilities
    Ref<Label> warmTipText;
    std::vector<Ref<Toggle>> feedBacks; // too hard, just right, too easy
    Ref<Label> bottomReportTime;
    Ref<ScrollView> scrollRect;
    Ref<Object> btnDayTask, jumpHand;
    Ref<GuideTip> guide;

    std::string source; // of the suggestion; none: there is none
    float audioTime = 0;
    RoutineRef count;
    bool twoGuideMask = false; // It is the first report, and its suggestion was not heard yet.
};
