/*
 * Shows the list of assessments and a recommended one, and asks for the detail of the one that is
 * tapped. Request asks for the list, Show rebuilds the tab from the answer, and ShowNone steps in
 * when there is none. Once a list has come, hasList stays true, so later requests leave the old
 * list in view, without the loading sign, until Show replaces it. Besides Enabled, a tap on none,
 * a change of the child's age group and the arrival of an assessment's result lead to a request.
 */
#include "pages/assessments/TestPanel.h"
#include "account/UserInfoModel.h"
#include "framework/DisplayTexts.h"
#include "framework/PageManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/home/MainPage.h"
#include "pages/home/TrainPanl.h"
#include "stage/Tween.h"
#include "widgets/SafeAreaMoveDown.h"
#include "widgets/UiEventListener.h"

COMPONENT(TestItem, Component)
COMPONENT(TestPanel, Component)

static std::string TakenBy(int64_t count)
{
    // A count of 0 or less gives an invitation to be the first instead of a number.
    return count > 0 ? MiscUtils::NumToString(count) + "人参与" : "来当第一个吧";
}

void TestItem::Init(const Tests::Model& model, int64_t count)
{
    HOTFIX(model, count);
    icon->SetSprite(TestManager::Picture(model.icon));
    testName->SetText("@" + model.name);
    joinNum->SetText(TakenBy(count));
    MainColorSubscriber::SetAll(*object, model.color);
    UiEventListener::Get(object, "ButtonClick")->onClick.Set(this, [id = model.id](Ref<Object>) {
        TestManager::RequestTestDetail(id);
    });
}

void TestPanel::Started()
{
    HOTFIX();
    SafeAreaMoveDown::MoveDownUI({ offer, scrollRect->object }, 65);
    UiEventListener::Get(none)->onClick.Set(this, [this](Ref<Object>) { Request(); });
    UserInfoModel::Instance().userSimpleInfoChange.Add(this, [this](const SimpleUserInfoModel& child) {
        if (child.ageType != age) // Others are for it now.
            Request();
    });
    MessageProcessor::Hear(this, protocol::REQUEST_SURVEY_LIST_S2C,
        [this](const protocol::Msg_S2C& answer, const auto&) { Show(answer.requestsurveylist()); });
    MessageProcessor::Hear(this, protocol::REQUEST_SURVEY_DETAIL_S2C,
        [this](const protocol::Msg_S2C& answer, const protocol::Msg_C2S& question) {
            // The id is read from the question that was sent. A detail that arrives while the tab
            // is not active, or for an id without a model, opens nothing.
            if (IsActive() && TestManager::GetModel(question.requestsurveydetail().surveyid()))
                TestManager::OpenDetail(question.requestsurveydetail().surveyid(), answer);
        });
}

void TestPanel::Enabled()
{
    if (!hasList)
        Request();
}

void TestPanel::Request()
{
    HOTFIX();
    // Remembered for the handler in Started: a change of the child's data that leaves the age
    // group alone asks for no new list.
    age = UserInfoModel::Instance().simple.ageType;
    none->SetActive(false);
    loading->SetActive(!hasList);
    MessageProcessor::Await(
        this, MessageProcessor::Request(protocol::REQUEST_SURVEY_LIST_C2S),
        [this](const protocol::Msg_S2C& answer) { Show(answer.requestsurveylist()); }, [this] { ShowNone(); },
        { .how = Asking::UntilAnswered, .refused = [this](const protocol::CommonResult_S2C&) { ShowNone(); } });
}

void TestPanel::ShowNone()
{
    HOTFIX();
    loading->SetActive(false);
    none->SetActive(!hasList);
}

// One more has taken an assessment.
static void OnTaken(const protocol::Msg_S2C&)
{
    const Ref<MainPage> home = PageManager::Instance->GetPage<MainPage>();
    if (home && home->testPanel)
        home->testPanel->Request();
}
// A static object, so it does not depend on a panel being there; OnTaken checks for one each time.
static const MessageProcessor::Arrival taken { protocol::REPORT_USER_SURVEY_RESULT_S2C, OnTaken };

void TestPanel::Show(const protocol::RequestSurveyList_S2C& answer)
{
    HOTFIX(answer);
    loading->SetActive(false);
    none->SetActive(false);
    hasList = true;
    UIUtils::DestroyChildren(testItemContainer);
    // Surveys whose id has no model are left out, since name, icon and colour come from the model.
    for (const protocol::SurveyInfo& info : answer.surveyinfo())
        if (const Tests::Model* model = TestManager::GetModel(info.surveyid())) {
            const Ref<Object> made = testItemTemplate->object->Copy(testItemContainer);
            made->SetActive(true);
            made->Find<TestItem>()->Init(*model, info.joinsurveynum());
        }

    // Comes before the check of the model below, so the other panel gets the recommendation even
    // where the offer here is hidden.
    if (const Ref<MainPage> home = PageManager::Instance->GetPage<MainPage>(); home && home->trainPanl)
        home->trainPanl->InitTodaySurvey(answer.recommendsurvey()); // It offers the same.
    const Tests::Model* model = TestManager::GetModel(answer.recommendsurvey().surveyid());
    // The pointer serves as the flag: without a model the offer is hidden and keeps its former
    // contents.
    offer->SetActive(model);
    if (!model)
        return;
    MainColorSubscriber::SetAll(*offer, model->color);
    icon->SetSprite(TestManager::Picture(model->picture));
    recommendName->SetText("@" + model->name);
    recommendNum->SetText(TakenBy(answer.recommendsurvey().joinsurveynum()));
    UiEventListener::Get(btnRecommend, "ButtonClick")->onClick.Set(this, [id = model->id](Ref<Object>) {
        TestManager::RequestTestDetail(id);
    });
}

void TestPanel::PlayUp()
{
    HOTFIX();
    // The view is set free again only when the move of 0.3 s has ended, so that scrolling does not
    // work against it.
    scrollRect->SetFree(false);
    MoveTo(testItemContainer, {}, 0.3f).InRealTime().Then(this, [this] { scrollRect->SetFree(true); });
}
