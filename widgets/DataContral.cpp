/*
 * Fills one column of a date or time wheel with copies of a template label, in rising order, over
 * a range set by the item type. Each entry is named by its number, which is how the day column
 * later finds 29 to 31 and hides those a month lacks.
 */
#include "widgets/DataContral.h"
#include "utils/Dates.h"
#include "widgets/ScrollRectChildCenter.h"
#include <fmt/format.h>

COMPONENT(DataContral, Component)

void DataContral::InitItemWithType()
{
    HOTFIX();
    const int lastYear = CalendarOf(Now()).tm_year + 1900 - 1;
    switch (_itemtype) {
    case ItemType::_year:
        // If last year was 2024, this makes 20 entries, 2005 to 2024.
        return InstantiateData(lastYear - 2004, lastYear);
    case ItemType::_month:
        return InstantiateData(12, 12);
    case ItemType::_day:
        return InstantiateData(31, 31);
    case ItemType::_hour:
        return InstantiateData(24, 24);
    case ItemType::_mimute:
        InstantiateData(60, 60);
        // The last entry was made as 60, so the column reads 01 to 59 and then 00.
        textList.back()->object->name = "00";
        textList.back()->SetText("00");
    }
}

void DataContral::InstantiateData(int count, int last, int step)
{
    HOTFIX(count, last, step);
    const Ref<Object> text = conentRect->Child("Text");
    for (int left = count - 1; left >= 0; --left) {
        const int value = last - left * step;
        const Ref<Object> entry = text->Copy(conentRect);
        entry->name = fmt::format("{:02}", value);
        textList.push_back(entry->Find<Label>());
        textList.back()->SetText(entry->name);
    }
    // It goes only after the last copy, or it would stay as an entry of its own.
    text->Destroy();
    if (const Ref<ScrollRectChildCenter> wheel = conentRect->FindAbove<ScrollRectChildCenter>())
        wheel->Init(); // It comes to rest with an entry in the middle.
}

void DataContral::ShowDayItem(int daysInMonth)
{
    HOTFIX(daysInMonth);
    // 30 hides just 31; a count below 28 hides nothing.
    for (int day = 29; day <= 31; ++day)
        if (const Ref<Object> entry = conentRect->Child(fmt::format("{}", day)))
            entry->SetActive(day <= daysInMonth || daysInMonth < 28);
}

int DataContral::UpdateDay(int year, int month)
{
    HOTFIX_STATIC(year, month);
    constexpr int days[] { 31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31 };
    const bool isLeap = (year % 4 == 0 && year % 100 != 0) || year % 400 == 0;
    if (month == 2 && isLeap)
        return 29;
    // A month outside 1 to 12 counts as 30 days and never indexes the table.
    return month >= 1 && month <= 12 ? days[month - 1] : 30;
}
