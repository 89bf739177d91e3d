#pragma once
#include "framework/SecondaryWindow.h"
#include "stage/HotFix.h"
#include "stage/Toggle.h"
#include "widgets/UISwitchAnimation.h"

class QuestionsAssessedPage;

// One full-screen step of the first questions. The page shows one after another.
class QuestionPanelBase : public Component {
public:
    FIELDS(main, anim, btnNextTip, btnNextTip1, audioNames, toggles, page)
    METHODS(Init, ToggleClick, RefreshAdaptUI, Open, EnterAnimationEndAction, RefreshView, Close, BtnClickType, OnNext)
    STATE(isInit)

    virtual void Init();
    virtual void ToggleClick(bool isOn, int index);
    virtual void RefreshAdaptUI();
    virtual void Open();
    virtual void EnterAnimationEndAction();
    virtual void RefreshView();
    virtual void Close();
    virtual void BtnClickType(int type);
    virtual void OnNext();

    Ref<QuestionsAssessedPage> page;

protected:
    void Say(size_t line);
    Ref<Object> main, btnNextTip, btnNextTip1;
    Ref<UISwitchAnimation> anim;
    std::vector<std::string> audioNames;
    std::vector<Ref<Toggle>> toggles; // the answers; a child "Select" marks the chosen one

private:
    bool isInit = false;
};

// 亮亮's mouth: it opens and closes while there is something to say.
class TalkingMouth : public Component {
public:
    FIELDS(zuiTimer, minY, maxY)
    METHODS(PlayAnim, StopAnim, AnimCor)

    void PlayAnim();
    void StopAnim();
    Routine AnimCor(); // for the length of a sentence

private:
    float zuiTimer = 0.15f;         // seconds of one movement
    float minY = 0.5f, maxY = 1.2f; // how far it opens, anew each time
};

// A question that 亮亮 asks aloud. Any answer leads on.
class QuestionVoicedPanel : public QuestionPanelBase {
public:
    FIELDS(zui)
    METHODS(PlayAnim, StopAnim, Answer)
    void PlayAnim();
    void StopAnim();
    void EnterAnimationEndAction() override;
    void ToggleClick(bool isOn, int index) override;

protected:
    virtual void Answer(int index); // writes it into the page
    Routine Ask();
    Ref<TalkingMouth> zui;
};

// On a question that has one before it: the back key leads there, so that a wrong tap can be taken back.
class QuestionBackKey : public SecondaryWindow {
public:
    FIELDS(panel)
    void Close(Ref<Object> go = nullptr) override;

private:
    Ref<QuestionVoicedPanel> panel;
};

class QuestionSexPanel : public QuestionVoicedPanel {
    void Answer(int index) override;
};
class QuestionAttendSchoolPanel : public QuestionVoicedPanel { // 3 to 6, or 7 to 10
    void Answer(int index) override;
};
class QuestionReadPanel : public QuestionVoicedPanel {
    void Answer(int index) override;
};
class QuestionTrainPanel : public QuestionVoicedPanel { };

// 亮亮 introduces itself, bubble by bubble; then a hand shows where to tap. A tap leads to that at once.
class QuestionStartPanel : public QuestionVoicedPanel {
public:
    FIELDS(head, bg1, bg2, bg3, shou, dtTimer, movePos)
    STATE(isTapped)
    void Init() override;
    void Open() override;
    void EnterAnimationEndAction() override;

private:
    Routine Introduce();
    Routine Wait(float seconds); // or until a tap

    Ref<Object> head, bg1, bg2, bg3, shou;
    float dtTimer = 0.5f, movePos = 120;
    bool isTapped = false;
};

// Two bubbles, an arrow, 亮亮; it leads on by itself.
class QuestionCarryYouTrainPanel : public QuestionPanelBase {
public:
    FIELDS(zui, bg1, bg2, jiantou, mavelo, dtTimer, movePos)
    void Open() override;

private:
    Routine Introduce();

    Ref<TalkingMouth> zui;
    Ref<Object> bg1, bg2, jiantou, mavelo;
    float dtTimer = 0.5f, movePos = 120;
};

// A picture, two texts, and a button that comes last
class QuestionIntroPanel : public QuestionPanelBase {
public:
    FIELDS(m_image_HeadIcon, m_img_txt1, m_img_txt2, m_btn_next)
    void Init() override;
    void Open() override;

private:
    Ref<Object> m_image_HeadIcon, m_img_txt1, m_img_txt2, m_btn_next;
};
class QuestionIntroAgePanel : public QuestionIntroPanel { };
class QuestionIntroAppPanel : public QuestionIntroPanel { };
class QuestionIntroTeamPanel : public QuestionIntroPanel { };
