#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"

// One column of a wheel to pick a date or a time from. Its entries bear the name of what they show.
//     Day  use=Controls/Wheel  DataContral conentRect=Day/View/List _itemtype=_day
class DataContral : public Component {
public:
    enum class ItemType { _year, _month, _day, _hour, _mimute };
    FIELDS(_itemtype, conentRect, textList)
    METHODS(InitItemWithType, ShowDayItem, InstantiateData, UpdateDay)

    void InitItemWithType();                                 // fills it; once
    void InstantiateData(int count, int last, int step = 1); // with other entries: so many up to the last
    void ShowDayItem(int daysInMonth);                       // hides the days that a month does not have
    static int UpdateDay(int year, int month);               // how many days that month has

    ItemType _itemtype = ItemType::_year;
    Ref<Object> conentRect; // holds the entries; its child "Text" is copied for each
    std::vector<Ref<Label>> textList;
};
CHOICES(DataContral::ItemType, _year, _month, _day, _hour, _mimute)
