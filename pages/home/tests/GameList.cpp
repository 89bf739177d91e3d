/*
 * Tests the packed game list prefab against small tables and a test server. The constructor stops
 * the app, writes the tables, restarts the server with matching games, then starts, signs in and
 * opens the list. The tests read what stands there through Shown or through the items themselves.
 * Doors::game and Doors::music are replaced by functions that only note what would open, so no
 * game or track has to run.
 */
#include "framework/Doors.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "framework/tests/App.h"
#include "pages/home/GameListItem.h"
#include "pages/home/GameListItemGroup.h"
#include "pages/home/GameListMeditationPnl.h"

// The list as it is packed, with games of its own
class GameList : public App {
protected:
    // The tables and the server's facts are put in place between End and Start, so that the app
    // which signs in afterwards meets both.
    GameList()
    {
        End();
        // Each own row is laid over a copy of the first packed row, so the columns it doesn't name
        // keep packed values. The packed table is read from the streaming folder and the result
        // written to the bundle folder, which leaves the source as it was for the next test.
        const auto table = [](const std::string& name, const char* rows) {
            const Path file = "commonresources/config/" + name;
            const Json own = *Json::Parse(rows);
            const Json packed = *Json::Parse(*ReadFile(GlobalVariableUtils::StreamingBundleFolderPath() + file));
            Json whole { Json::Array() };
            for (const Json& row : own.Rows()) {
                Json filled = packed.Rows()[0]; // A table without all columns would be set aside.
                for (const Json::Property& column : row.Properties())
                    filled.Set(column.name, column.value);
                whole.Add(filled);
            }
            EXPECT_TRUE(WriteFile(GlobalVariableUtils::BundleFolderPath() + file, whole.Write()));
        };
        // The rows are out of order on purpose. Type 40 claims order 2, which type 20 already
        // holds, and type 60 has order 6 in a table of five rows; the first test expects neither
        // of them to be shown.
        table("gametypeconfig", R"([
            {"GameTypeId": 20, "GameTypeOrder": 2, "GameIds": "1", "Name1": "second"},
            {"GameTypeId": 10, "GameTypeOrder": 1, "GameIds": "4,9", "Name1": "first"},
            {"GameTypeId": 40, "GameTypeOrder": 2, "GameIds": "13", "Name1": "order taken"},
            {"GameTypeId": 60, "GameTypeOrder": 6, "GameIds": "7", "Name1": "beyond the last"},
            {"GameTypeId": 30, "GameTypeOrder": 3, "GameIds": "", "Name1": "third"}])");
        // Only game 4 gets a name here. Games 9 and 1 have no row, so their entries show progress
        // alone.
        table("gameconfig", R"([
            {"GameID": 4, "GameName": "Fish", "GameDisplaySpriteFileName": "", "GameAbilityMainType": 10}])");
        server.Restart([](server::Facts& facts) { facts.games = { { 1, 20, 20 }, { 4, 10, 20 }, { 9, 10, 20 } }; });
        Start();
        EternalAppObject::Create();
        SignIn();
        Open();
    }
    // The doors outlive a test, while the functions put into them refer to its local variables.
    // They must be emptied before the next test runs.
    ~GameList() override
    {
        Doors::game = nullptr;
        Doors::music = nullptr;
    }

    // The assertion leaves only this method, so after a failure list still holds what it held
    // before. The half second at the end gives the list time to fill.
    void Open()
    {
        const Ref<Object> made = BundleManager::GetSceneObjectByUI("UIResources/Page/MainPage/Prefab/GameListPanl");
        ASSERT_TRUE(made);
        made->SetParent(EternalAppObject::Instance->rootCanvas);
        list = made->Find<GameListPanl>();
        Pass(0.5);
    }
    // One line for each group: its name, a colon, then a space, the name and the progress for each
    // game. A group without games ends at its colon, like "third:".
    std::string Shown() const // each group with its games
    {
        std::string all;
        for (const Ref<GameListItemGroup>& group : list->object->FindAllBelow<GameListItemGroup>()) {
            all += group->data.gameTypeName + ":";
            for (const Ref<GameListItem>& item : group->object->FindAllBelow<GameListItem>())
                all += " " + TextOf(item, "Name") + TextOf(item, "Progress");
            all += "\n";
        }
        return all;
    }
    static std::string TextOf(Ref<GameListItem> item, const char* label)
    {
        return item->object->Child(label)->Find<Label>()->Text();
    }

    Ref<GameListPanl> list;
};

TEST_F(GameList, GroupsStandInTheirOrderWithWhatWasPlayed)
{
    EXPECT_EQ(Shown(), "first: Fish0/20 0/20\nsecond: 0/20\nthird:\n");
    EXPECT_TRUE(list->object->Child("View/List/None")->IsShown());

    // A result for game 4 goes to the server first; the open list has to ask again before it can
    // show it. Its progress then goes from 0/20 to 1/20, and the game appears among the recent
    // ones.
    Ask(ResultOf(StartGame(4), 3, 4));
    list->RefreshServerData();
    Pass(0.5);
    EXPECT_EQ(Shown(), "first: Fish1/20 0/20\nsecond: 0/20\nthird:\n");
    const std::vector<Ref<GameListItem>> recent = list->object->Child("View/List/Recent")->FindAllBelow<GameListItem>();
    ASSERT_EQ(recent.size(), 1u);
    EXPECT_EQ(recent[0]->gameId, 4);
    EXPECT_FALSE(list->object->Child("View/List/None")->IsShown());
}

TEST_F(GameList, OneGameOpensAtATimeAndAFailedOneLeavesTheListAlive)
{
    std::vector<int> opened;
    bool canOpen = false;
    // Notes the game first and then answers with canOpen, which is held by reference, so the test
    // can change the answer between two presses.
    Doors::game = [&](int game) { return opened.push_back(game), canOpen; };
    const std::vector<Ref<GameListItem>> items = list->object->FindAllBelow<GameListItem>();
    // Game 4 is refused, which must leave the list ready for another press. Game 9 is then
    // accepted, so the third press, on game 4 again, must not reach the door: 4 and 9 are noted,
    // not 4, 9, 4.
    items[0]->ChooseGame();
    canOpen = true;
    items[1]->ChooseGame();
    items[0]->ChooseGame();
    EXPECT_EQ(opened, (std::vector { 4, 9 }));
}

TEST_F(GameList, MusicStandsInItsKindsAndOpensInTheChosenVoice)
{
    ASSERT_TRUE(WriteFile(GlobalVariableUtils::BundleFolderPath() + "music/config/musicconfig", R"([
        {"Id": 1, "ChildId": "11,12", "TypeId": 1, "BiaoZhu": "calm", "Name": "lake", "IconName": "1"},
        {"Id": 1, "ChildId": "13", "TypeId": 1, "BiaoZhu": "calm", "Name": "dream", "IconName": "1"},
        {"Id": 1, "ChildId": "14", "TypeId": 2, "BiaoZhu": "nature", "Name": "rain", "IconName": "1"},
        {"Id": 1, "ChildId": "15", "TypeId": 1, "BiaoZhu": "calm", "Name": "moon", "IconName": "1"}])"));
    // The kind of list and the voice are set before the old list is destroyed and a new one
    // opened, because the new one is to be built from them.
    PageManager::Instance->currentPage->InitData(nullptr, "music");
    Preferences::SetInt("voiceType", 1);
    std::vector<int> played;
    Doors::music = [&](int, int track) { played.push_back(track); };
    list->object->Destroy();
    Open();

    std::vector<size_t> sizes;
    for (const Ref<GameListMeditationGroup>& group : list->object->FindAllBelow<GameListMeditationGroup>())
        sizes.push_back(group->itemList.size());
    EXPECT_EQ(sizes, (std::vector<size_t> { 2, 1, 1 })); // A kind that comes again is a group of its own.
    const std::vector<Ref<GameMusicItem>> items = list->object->FindAllBelow<GameMusicItem>();
    items[0]->Click();
    items[1]->Click(); // at once: that was the same finger
    Pass(1);
    items[1]->Click();
    Pass(1);
    // With voiceType 1 the second number of "11,12" is played, which is 12. The second piece has
    // one number only, and 13 is played whatever the voice.
    EXPECT_EQ(played, (std::vector { 12, 13 }));

    Reach(false);
    items[0]->Click(); // Without a network only what is on the device can be heard.
    Pass(1);
    EXPECT_EQ(played.size(), 2u);
    // The file alone is not enough for the list on screen; the call below tells its items that
    // track 12 is now stored. Only the first item plays that track in this voice, so the second
    // one stays unmarked.
    ASSERT_TRUE(WriteFile(GlobalVariableUtils::AudioFolderPath() + "12.mp3", "music"));
    GameListMeditationGroup::refreshCacheStatu(1, 12, true);
    EXPECT_TRUE(items[0]->object->Child("Stored")->IsShown());
    EXPECT_FALSE(items[1]->object->Child("Stored")->IsShown());
    items[0]->Click();
    EXPECT_EQ(played.back(), 12);
    EXPECT_EQ(played.size(), 3u);
}
