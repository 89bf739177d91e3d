#include "pages/parents/BirthSelectNode.h"
#include "account/UserInfoModel.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "framework/RuntimeTool.h"
#include "framework/UIUtils.h"
#include "net/protocol/messages.pb.h"
#include "pages/evaluation/DeepEvaluationNode.h"
#include "pages/parents/PersonalDataNode.h"
#include "pages/questions/QuestionsAssessedPage.h"
#include "stage/Group.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "utils/MiscUtils.h"
#include <fmt/chrono.h>

COMPONENT(BirthSelectNode, Node)

void BirthSelectNode::Open(int64_t birthday, Chosen chosen)
{
    HOTFIX_STATIC(birthday, chosen);
    const Ref<BirthSelectNode> node = NodeManager::OpenFloatNode<BirthSelectNode>();
    if (!node)
        return;
    node->chosen = std::move(chosen);
    node->Turn(birthday);
}

void BirthSelectNode::IntoOutLine()
{
    HOTFIX();
    IntoOnline();
}

static void HandOver(DateTime date)
{
    if (const Ref<PersonalDataNode> data = NodeManager::GetNode<PersonalDataNode>())
        data->SetBirthDay(date);
    else if (const Ref<DeepEvaluationNode> evaluation = NodeManager::GetNode<DeepEvaluationNode>())
        evaluation->SetBirthDay(date);
    else if (const Ref<QuestionsAssessedPage> questions = PageManager::Instance->GetPage<QuestionsAssessedPage>())
        questions->SetBirthDay(date);
    else
        UserInfoModel::Instance().simple.birthday = MiscUtils::GetMillisecondsTimeStampByDateTime(date);
}

void BirthSelectNode::Open()
{
    HOTFIX();
    Node::Open();
    chosen = HandOver;
    Turn(UserInfoModel::Instance().simple.birthday);
}

void BirthSelectNode::Init()
{
    HOTFIX();
    Node::Init();
    for (const Ref<DataContral>& column : { yearContral, mouthContral, dayContral })
        column->InitItemWithType();
    for (const Ref<ScrollRectChildCenter>& wheel : { yearCenter, mouthCenter, dayCenter })
        wheel->onItemChanged.Add<&BirthSelectNode::ItemChanged>(this);
    UIUtils::OnClick(confirmBtn, [this] { ConfirmBtnClick(); });
}

void BirthSelectNode::Turn(int64_t birthday)
{
    constexpr std::chrono::years usual { 6 };
    Layout::Now(object);
    const std::tm date = CalendarOf(birthday ? MiscUtils::BirthdayOf(birthday) : Now() - usual);
    yearCenter->SetCenter(fmt::format("{:%Y}", date));
    mouthCenter->SetCenter(fmt::format("{:%m}", date));
    dayCenter->SetCenter(fmt::format("{:%d}", date));
}

void BirthSelectNode::ItemChanged(Ref<Object> entry, float away)
{
    HOTFIX(entry, away);
    entry->Find<Group>()->SetOpacity(std::max(1 - away, 0.3f));
    if (away < 0.01f && entry->Parent() != dayContral->conentRect)
        InitDayItemNum();
}

static int Chosen(const Ref<ScrollRectChildCenter>& wheel)
{
    return wheel->currentCenter ? std::stoi(wheel->currentCenter->name) : 0;
}

// A day that the month does not have becomes its last one.
void BirthSelectNode::InitDayItemNum()
{
    HOTFIX();
    const int year = ::Chosen(yearCenter), month = ::Chosen(mouthCenter);
    if (year == 0 || month == 0)
        return;
    const int days = DataContral::UpdateDay(year, month);
    dayContral->ShowDayItem(days);
    if (::Chosen(dayCenter) > days) {
        Layout::Now(object);
        dayCenter->SetCenter(std::to_string(days));
    }
}

void BirthSelectNode::ConfirmBtnClick()
{
    HOTFIX();
    const int year = ::Chosen(yearCenter), month = ::Chosen(mouthCenter), day = ::Chosen(dayCenter);
    if (year > 0 && month > 0 && day > 0) {
        const std::chrono::year_month_day date { std::chrono::year(year), std::chrono::month(unsigned(month)),
            std::chrono::day(unsigned(std::min(day, DataContral::UpdateDay(year, month)))) };
        const DateTime birthday(std::chrono::local_days { date });
        dataTimeChange = MiscUtils::GetMillisecondsTimeStampByDateTime(birthday);
        chosen(birthday);
    }
    Close(true);
}
