#include "pages/rewards/SigninItem.h"
#include "framework/MultilingualManager.h"
#include "framework/RuntimeTool.h"
#include <fmt/format.h>

COMPONENT(SigninItem, Component)

void SigninItem::InitData(const SigninModal& day)
{
    HOTFIX(day);
    constexpr int grandFinal = 7, gold = 1;
    const bool isGrandFinal = day.dayIndex == grandFinal && day.giftType != gold;
    const auto words = [](std::string_view id, int64_t number) {
        return fmt::format(fmt::runtime(MultilingualManager::GetTextDescribeFromId(id)), number);
    };
    signinModal = day;
    dayIndex = day.dayIndex;
    signDayTxt->SetText(words("第{0}天", dayIndex));
    awardTxt->SetText(words(isGrandFinal ? "稀有装扮" : "{0}数量", day.giftCount));
    SetIcon(day.giftType);
    awardIcon->object->SetActive(!isGrandFinal);
    if (thing)
        thing->SetActive(day.giftType != gold);
}

void SigninItem::SetStatus(int finishDay, int enableDay)
{
    HOTFIX(finishDay, enableDay);
    const bool isDone = dayIndex <= finishDay, isToday = !isDone && dayIndex == enableDay;
    curBg->SetActive(isToday);
    curDayLightBg->SetActive(isToday);
    finishBg->SetActive(isDone);
    awardIcon->SetColor({ 1, 1, 1, isDone ? 0.6f : 1 });
    SetColor(dayIndex == enableDay, isDone);
}

void SigninItem::SetColor(bool isCur, bool isFinish)
{
    HOTFIX(isCur, isFinish);
    const bool isToday = isCur && !isFinish;
    signDayTxt->SetColor(isToday ? Color() : Color { 120 / 255.f, 70 / 255.f, 2 / 255.f });
    awardTxt->SetColor(isToday ? Color() : Color { 1, 149 / 255.f, 44 / 255.f });
}

void SigninItem::SetIcon(int type)
{
    HOTFIX(type);
    if (type == 1)
        awardIcon->SetSprite(goldAwardIcon);
    else if (type >= 2 && type <= 4)
        awardIcon->SetSprite(RuntimeTool::GetInteriorHeadSprite(signinModal.giftId));
}
