#include "pages/plan/TaskDay.h"
#include "pages/plan/GameTaskListNode.h"
#include "pages/plan/TaskRoad.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(TaskDay, Component)

void TaskDay::Started()
{
    HOTFIX();
    UiEventListener::Get(object, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Choose(); });
}

void TaskDay::Init(int ofDay, bool survey, int nowDay)
{
    HOTFIX(ofDay, survey, nowDay);
    days = ofDay;
    isSurvey = survey;
    for (const Ref<Picture>& icon : icons)
        icon->SetSprite(sps.at(isSurvey ? 2 : days > GameTaskListNode::daysWithPrize ? 1 : 0));
    enum { Past, Today, Later };
    const int state = days < nowDay ? Past : days == nowDay && !isSurvey ? Today : Later;
    for (int i = Past; i <= Later; ++i)
        stutes.at(i)->SetActive(i == state);
    if (const Ref<Object> tick = stutes.at(Past)->Child("Tick"))
        tick->SetActive(!isSurvey || !GameTaskListNode::WasSkipped(days));
    bg->SetColor(colors.at(state));
    dayNum->SetColor(state == Today ? selectColor : normalColor);
    dayNum->SetText(isSurvey ? "测评" : fmt::format("第{}天", days));
    seletBg->SetActive(false);
    object->SetActive(true);
}

void TaskDay::Choose()
{
    HOTFIX();
    const Ref<GameTaskListNode> list = gameTaskListNode;
    const bool isLater = days > list->nowDay;
    if (isSurvey) {
        const bool isOver = days < list->nowDay;
        if (isOver && GameTaskListNode::WasSkipped(days))
            return TellClosed("TestSkipped", "这次测评跳过啦");
        return TellClosed(isOver ? "TestTips_2" : "TestTips_1", isOver ? "已经完成了哦" : "完成训练才能做测试哦");
    }
    if (isLater)
        return TellClosed("TaskList_1", "EARLIER_DAY_FIRST");
    const bool isChosen = !list->seletDayItem || list->seletDayItem == Ref(this); // Another day may be on its way.
    if (isChosen && days == list->seletDay && !list->IsOver())
        return;
    list->seletDayItem = this;
    list->RequestTask(days);
}
