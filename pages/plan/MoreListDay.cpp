#include "pages/plan/MoreListDay.h"
#include "pages/plan/GameMoreListNode.h"
#include "pages/plan/TaskRoad.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(MoreListDay, Component)

void MoreListDay::Started()
{
    HOTFIX();
    UiEventListener::Get(object)->onClick.Set(this, [this](Ref<Object>) { Choose(); });
}

void MoreListDay::Init(int ofDay, int nowDay)
{
    HOTFIX(ofDay, nowDay);
    day = ofDay;
    const int state = day < nowDay ? 0 : day == nowDay ? 1 : 2;
    for (int i = 0; i < int(stutes.size()); ++i)
        stutes[i]->SetActive(i == state);
    bg->SetColor(colors.at(state));
    dayNum->SetText(fmt::format("第{}天", day));
    seletBg->SetActive(false);
    object->SetActive(true);
}

void MoreListDay::Choose()
{
    HOTFIX();
    const Ref<GameMoreListNode> list = gameMoreListNode;
    if (day > list->nowDay)
        return TellClosed("TaskList_1", "EARLIER_DAY_FIRST");
    if (list->seletDayItem)
        list->seletDayItem->seletBg->SetActive(false);
    seletBg->SetActive(day < list->nowDay);
    list->seletDayItem = this;
    list->RequestTask(day);
}
