#include "pages/parents/BirthSelectNode.h"
#include "framework/NodeManager.h"
#include "framework/UIUtils.h"
#include "stage/Group.h"
#include "stage/Layout.h"
#include <fmt/chrono.h>

COMPONENT(BirthSelectNode, Node)

void BirthSelectNode::Open(int64_t birthday, Chosen chosen)
{
    const Ref<BirthSelectNode> node = NodeManager::OpenFloatNode<BirthSelectNode>();
    if (!node)
        return;
    constexpr std::chrono::years usual { 6 };
    node->chosen = std::move(chosen);
    node->Turn(birthday ? MiscUtils::GetDateTimeByMillisecondsTimeStamp(birthday) : Now() - usual);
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

void BirthSelectNode::Turn(DateTime to)
{
    Layout::Now(object);
    const std::tm date = CalendarOf(to);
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
        chosen(DateTime(std::chrono::local_days(date)));
    }
    Close(true);
}
