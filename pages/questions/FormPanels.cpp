#include "pages/questions/FormPanels.h"
#include "framework/AudioManager.h"
#include "framework/MultilingualManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/questions/QuestionsAssessedPage.h"
#include "stage/HotFix.h"
#include "widgets/PanelScrollRect.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(QuestionUserInfoPnl, Component)
COMPONENT(QuestionLanguagePnl, Component)
COMPONENT(DevelopDirectionPnl, Component)
COMPONENT(FinishPanl, Component)

using namespace protocol;

static std::string TextOf(std::string_view id) { return MultilingualManager::GetTextDescribeFromId(id); }

// ---- Who it is ----

void QuestionUserInfoPnl::Started()
{
    HOTFIX();
    const auto selects = [this](Ref<Toggle> tab, auto select, auto what) {
        tab->onChange.Add(this, [this, select, what](bool isOn) {
            if (isOn)
                (this->*select)(what);
        });
    };
    selects(parentsTab, &QuestionUserInfoPnl::SelectIdentity, USER_IDENTITY_PARENT);
    selects(childTab, &QuestionUserInfoPnl::SelectIdentity, USER_IDENTITY_KID);
    selects(toggleMan, &QuestionUserInfoPnl::SelectSex, SEX_MALE);
    selects(toggleWomen, &QuestionUserInfoPnl::SelectSex, SEX_FEMALE);
    selects(toggleAgeSix, &QuestionUserInfoPnl::SelectAge, AGE_TYPE_3_6);
    selects(toggleAgeTwelve, &QuestionUserInfoPnl::SelectAge, AGE_TYPE_7_10);
}

void QuestionUserInfoPnl::SelectIdentity(UserIdentity value)
{
    HOTFIX(value);
    identity = value;
    const bool isChild = identity == USER_IDENTITY_KID;
    des->SetText(TextOf(isChild ? "96000000001" : "30000300695"));
    questionFin->SetText(TextOf(isChild ? "96000000005" : "30000300702"));
    page->ShowMask(true);
    userStatusAnswer->Show(isChild ? "孩子" : "家长", isChild ? "B" : "A",
        [this] { page->PlayPanelAnim(userStatus, page->firstPnlAnim); });
}

void QuestionUserInfoPnl::SelectSex(Sex value)
{
    HOTFIX(value);
    _sex = value;
    page->ShowMask(true);
    sexAnswer->Show(_sex == SEX_FEMALE ? "女" : "男", _sex == SEX_FEMALE ? "B" : "A", [this] {
        page->RefreshProgress(1);
        page->PlayPanelAnim(page->sexPnlAnim, page->agePnlAnim);
    });
}

void QuestionUserInfoPnl::SelectAge(AgeType value)
{
    HOTFIX(value);
    _ageType = value;
    page->ShowMask(true);
    const bool isOlder = _ageType == AGE_TYPE_7_10;
    ageAnswer->Show(
        TextOf(isOlder ? "30000300697" : "30000300696"), isOlder ? "B" : "A", [this] { ContinueBtnClick(); });
}

void QuestionUserInfoPnl::ContinueBtnClick()
{
    HOTFIX();
    page->SendProfile(_sex, _ageType, identity);
    page->LoadQuestion(_ageType);
}

// ---- The language ----

void QuestionLanguagePnl::Started()
{
    HOTFIX();
    for (const auto& [tab, isYes] : { std::pair(tabYes, true), { tabNo, false } })
        tab->onChange.Add(this, [this, isYes = isYes](bool isOn) {
            if (isOn)
                Choice(isYes);
        });
}

void QuestionLanguagePnl::Choice(bool isYes)
{
    HOTFIX(isYes);
    isLanguage = isYes;
    page->ShowMask(true);
    userStatusAnswer->Show(isYes ? "是" : "否", isYes ? "A" : "B", [this] {
        page->RefreshProgress(4);
        page->PlayPanelAnim(page->languageAnim, page->directionAnim);
    });
}

// ---- The direction ----

void DevelopDirectionPnl::Started()
{
    HOTFIX();
    UiEventListener::Get(leftArrowBtn->object)->onClick.Set(this, [this](Ref<Object>) { ClickLeft(); });
    UiEventListener::Get(rightArrowBtn->object)->onClick.Set(this, [this](Ref<Object>) { ClickRight(); });
    UiEventListener::Get(chooseBtn->object, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        ChooseBtnClick();
    });
    const auto change = [this](Ref<Object> item) {
        answerName = item->name;
        SetBtnStatus(item->Index());
    };
    panelScroll->onItemChanged.Add(this, change);
    change(panelScroll->GetCenter());
}

void DevelopDirectionPnl::Update()
{
    HOTFIX();
    for (const Ref<Object>& item : panelScroll->content->Children()) {
        const float away = std::abs(panelScroll->object->ToOwn(item->WorldAt()).x) / item->Size().x;
        item->ChildAt(0).SetScale(1 - 0.18f * std::min(away, 1.f));
        item->Child("Card/Rim")->SetActive(away < 0.5f);
    }
}

void DevelopDirectionPnl::SetBtnStatus(int position)
{
    HOTFIX(position);
    leftArrowBtn->SetEnabled(position > 0);
    rightArrowBtn->SetEnabled(position + 1 < panelScroll->content->ChildCount());
}

void DevelopDirectionPnl::ClickLeft()
{
    HOTFIX();
    MoveBy(-1);
}

void DevelopDirectionPnl::ClickRight()
{
    HOTFIX();
    MoveBy(1);
}

void DevelopDirectionPnl::MoveBy(int way)
{
    const int position = panelScroll->GetCenter()->Index() + way;
    if (position < 0 || position >= panelScroll->content->ChildCount())
        return;
    panelScroll->SetCenter(&panelScroll->content->ChildAt(position), true);
    SetBtnStatus(position);
}

void DevelopDirectionPnl::ChooseBtnClick()
{
    HOTFIX();
    constexpr int question = 666888;
    page->ShowMask(true);
    page->resultAnswer.push_back({ question, answerName });
    page->RequestUserAnswerC2S(true);
    AfterReal(0.5f, [this] {
        page->HideProgress();
        page->PlayPanelAnim(page->directionAnim, page->finishAnim);
    });
}

// ---- The end ----

void FinishPanl::Started()
{
    HOTFIX();
    Start(Celebrate());
}

void FinishPanl::PlaySound(const std::string& sound, const std::string& last)
{
    HOTFIX_STATIC(sound, last);
    if (!last.empty())
        AudioManager::Instance()->StopTargetTempSound(last);
    AudioManager::Instance()->PlayTempSound(sound);
}

Routine FinishPanl::Celebrate()
{
    constexpr const char* titles[] = { "", "30000300710", "30000300711", "30000300712" };
    const Ref<AudioManager> audio = AudioManager::Instance();
    for (size_t i = 0; i < rounds.size(); ++i) {
        if (i > 0) {
            lines[i - 1]->PlayAll();
            WAIT(When([this, i] { return !lines[i - 1]->IsPlaying(); }));
            title->SetText(TextOf(titles[i]));
        }
        PlaySound(fmt::format("audio_level_up{}", i + 1), i > 0 ? fmt::format("audio_level_up{}", i) : "");
        if (i == 0)
            audio->PlayBeside("QuestionGuideRight");
        if (i + 1 == rounds.size()) {
            thinking->SetActive(false);
            for (const Ref<Object>& one : cheering)
                one->SetActive(true);
        }
        rounds[i]->object->SetActive(true);
        rounds[i]->PlayAll();
        WAIT(When([this, i] { return !rounds[i]->IsPlaying(); }));
    }
    audio->StopTargetTempSound("audio_level_up4");
    page->SendMessageUserAction();
}
