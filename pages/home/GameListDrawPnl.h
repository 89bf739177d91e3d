#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"
#include "utils/Json.h"

class GameDrawItem;

// Rows that follow each other with the same number in a column
std::vector<Json> RunsOf(const Json& rows, std::string_view column);

// A copy of the template for each of these, one below the other
template <class Group>
std::vector<Ref<Group>> GroupsOf(const std::vector<Json>& runs, Ref<Object> groupTemplate, Ref<Object> list)
{
    std::vector<Ref<Group>> groups;
    for (const Json& rows : runs) {
        const Ref<Object> made = groupTemplate->Copy(list);
        made->SetActive(true);
        groups.push_back(made->Find<Group>());
        groups.back()->Init(rows);
    }
    return groups;
}

// Pictures of one kind to colour in
class GameListDrawGroup : public Component {
public:
    FIELDS(title, items, itemTemplate)
    METHODS(Init)
    STATE(itemList)
    void Init(const Json& rows);
    std::vector<Ref<GameDrawItem>> itemList;

private:
    Ref<Label> title;
    Ref<Object> items, itemTemplate;
};

// Below the games: pictures to colour in. Not there before the game that paints them is.
class GameListDrawPnl : public Component {
public:
    FIELDS(groupTemplate)
    METHODS(GetConfig)
    STATE(groupList, jsonDatas)
    void Started() override;
    void GetConfig();
    std::vector<Ref<GameListDrawGroup>> groupList;
    std::vector<Json> jsonDatas; // the rows of each

private:
    Ref<Object> groupTemplate;
};
