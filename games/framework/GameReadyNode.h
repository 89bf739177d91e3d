#pragma once
#include "framework/Node.h"
#include "framework/OutLineGameManager.h"
#include "games/framework/NewGameLvItem.h"
#include "net/protocol/messages.pb.h" // a list of TaskItems as a default argument
#include "stage/Hook.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/ScrollView.h"
#include "widgets/GradientColor.h"
#include <map>
#include <optional>

class Grid;
class LevelGroups;
class PanelScrollRectCenter;
namespace protocol {
class Msg_S2C;
class GameLevelStatus;
class RequestGameLevelRecord_S2C;
enum GameMode : int;
}

// The screen before a game: what it looks like, what it trains, and either the level to choose or the day's games.
class GameReadyNode : public Node {
public:
    FIELDS(btnResult, btnTeaching, btnUnfold, teskParent, lv, guideMask, handObj, icon, typeIcon, gameNameTxt, typeTxt,
        longTheory, shortTheory, skilItems, skilItemNames, taskSps, taskIcons, taskGmaeNames, colors, m_TaskProgress,
        LvParentroot, LvParent, LvItemTemplate, IndexRoot, index, scrollRectCenter, progressText, levelGroups, mGameId,
        taskRecordId, taskId, chooseGame, IsOpenTeach, freeMaxLevel)
    METHODS(OpenSpecialNode, OpenGameReadyNode, PlayGame, OpenGame, OpenTeaching, RequestUserAction, ChooseLevel,
        StartLevel, IsOpenSpecial, SetTitle, SetTheoryTexts, ShowTask, ClickUnfold, StartTask, AskLevels, InitlvItems,
        ShowLevels, OfferLevel, BuildLevelStarMap, UpdateProgressDisplay, CreateLevelPagesRoutine, CreateSinglePage,
        UpdateScrollPosition, MarkSelectedPage, CenterChange)
    STATE(isFramed, gameLevelStatus, lvitems)

    // items: the games of the task, none where it has no list; taskId: of an extra training
    static Ref<GameReadyNode> OpenGameReadyNode(int gameId, protocol::GameMode gameMode,
        const std::vector<protocol::TaskItem>& items = {}, int64_t taskRecordId = 0, int taskId = 0);

    void Init() override;
    void Open() override;
    void IntoOutLine() override;
    void Close(bool isActiveClose) override;

    void PlayGame();          // free play
    void OpenGame(int level); // of a task; the server's choice, once it is known
    // lv: 0 opens none. Without isOpenfromGameReady the tutorial leads on into the game.
    void OpenTeaching(int gameId, int lv, bool isOpenfromGameReady);
    void RequestUserAction(const protocol::Msg_S2C& answer);
    void ChooseLevel(int level);
    void StartLevel(int level);                // at once, in free play
    static inline Hook<void()> beforeFreeGame; // the list of games remembers its place

    bool IsOpenSpecial() const; // The game has special levels.
    void OpenSpecialNode();
    // The screen of these levels fills this in. offline: what was won on this device, in place of what the server says
    static inline Hook<void(int gameId, const std::vector<protocol::GameLevelStatus>& enabled,
        const std::optional<OutLineGameManager::Model>& offline)>
        openSpecial;

    GameReadyNode();
    ~GameReadyNode() override;

private:
    bool IsTask() const;
    void SetTitle(int gameId, const std::vector<protocol::TaskItem>& items);
    void SetTheoryTexts(int gameId); // what the game trains
    void ShowTask();
    void ClickUnfold();
    void StartTask(int level);
    void AskLevels();
    void InitlvItems(const protocol::RequestGameLevelRecord_S2C& record);
    void ShowLevels(); // as far as this device knows them
    void OfferLevel(); // frames the one that comes next; from then on it stays
    void ReturnToSpecial();
    // The levels, ten to a page; pages count from 0.
    using Stars = std::map<int, int>; // by level
    static Stars BuildLevelStarMap(const std::vector<protocol::GameLevelStatus>& enabled);
    void UpdateProgressDisplay(int done, int total);
    Routine CreateLevelPagesRoutine(int count, int page, int maxLevel, int lastLevel);
    void CreateSinglePage(int page, int maxLevel, int lastLevel, int count);
    void UpdateScrollPosition(int page);
    void MarkSelectedPage(int page);
    void CenterChange(Ref<Object> page);

    Ref<Object> btnResult, btnTeaching, btnUnfold, teskParent, lv, guideMask, handObj;
    Ref<Picture> icon;
    Ref<UiEffect::GradientColor> typeIcon;
    Ref<Label> gameNameTxt, typeTxt, longTheory, shortTheory, progressText;
    std::vector<Ref<Picture>> skilItems, taskIcons;
    std::vector<Ref<Label>> skilItemNames, taskGmaeNames;
    std::vector<Sprite> taskSps; // by ability
    std::vector<Color> colors;   // of games that were played or are next, and of later ones
    Ref<Picture> m_TaskProgress;
    Ref<Object> LvParentroot, LvParent, LvItemTemplate, IndexRoot, index;
    Ref<PanelScrollRectCenter> scrollRectCenter;
    Ref<LevelGroups> levelGroups;

    protocol::GameMode gameModel;
    int mGameId = 0, taskId = 0;
    int64_t taskRecordId = 0;
    std::vector<protocol::TaskItem> nowItems;
    bool chooseGame = false; // A start may be asked for.
    bool IsOpenTeach = false;
    int freeMaxLevel = 0;                                   // is played next,
    bool isFramed = false;                                  // and this can be seen
    std::vector<protocol::GameLevelStatus> gameLevelStatus; // as the server and this device know them
    std::vector<Ref<NewGameLvItem>> lvitems;
};
