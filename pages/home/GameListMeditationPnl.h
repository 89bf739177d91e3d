#pragma once
#include "pages/home/GameMusicItem.h"
#include "stage/Event.h"

// Quiet music of one kind
class GameListMeditationGroup : public Component {
public:
    FIELDS(title, items, itemTemplate)
    METHODS(Init, RefreshItem, RefreshCacheStatu, refreshCacheStatu)
    STATE(itemList)
    static inline Event<int, int, bool> refreshCacheStatu; // music, track, whether it is on the device now

    void Started() override;
    void Init(const Json& rows);
    void RefreshItem(const Json& rows); // which are as many as before
    void RefreshCacheStatu(int id, int childId, bool isCache);
    std::vector<Ref<GameMusicItem>> itemList;

private:
    Ref<Label> title;
    Ref<Object> items, itemTemplate;
};

// Below the games: music to rest. Not there before the rest room is.
class GameListMeditationPnl : public Component {
public:
    FIELDS(groupTemplate)
    METHODS(GetConfig, RefreshGroup, Choose, SetChoose)
    STATE(groupList, jsonDatas, choose)
    void Started() override;
    void GetConfig();
    void RefreshGroup();
    bool Choose() const { return choose; } // A tap counts.
    void SetChoose(bool value);
    std::vector<Ref<GameListMeditationGroup>> groupList;
    std::vector<Json> jsonDatas; // the rows of each

private:
    Ref<Object> groupTemplate;
    bool choose = true;
};
