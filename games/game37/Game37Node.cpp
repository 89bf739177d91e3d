/*
 * Runs the rounds of the maze game and checks its tables. LoadRoundScene takes the maze of the
 * round, hands it to the map and lets the hint say how the ball is to be rolled; RoundStart then
 * sets the ball free. When the map reports the ball at home, OnHome celebrates and shows the light
 * at the door, and the end of that animation leads on to RightAction. The handlers are added once
 * in InitGameDataAndPnl and serve all rounds.
 */
#include "games/game37/Game37Node.h"
#include "games/framework/BriefTeach.h"
#include "games/framework/GameMap.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "utils/LogUtils.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/Liangliang.h"
#include <fmt/format.h>

COMPONENT(Game37Node, SingleGameBase)

static void CheckRound(const Game37Round& round, const TableCheck& check)
{
    // Maze() falls back on the round's own number when dataId is 0, so that number too must lie
    // within the maze table.
    WantBetween("dataId", round.Maze(), 1, double(check.Beside("Game37MapDataConfig").Count()));
    GameMap::SizeIn(check, round.mapId);
}
static const Table rounds { "Game37_*PassConfig", ColumnsOf<Game37Round>(), CheckEach<Game37Round, CheckRound> };
static const Table sizes { "Game37MapSizeConfig", GameMap::Columns(), GameMap::Check };

static void CheckMazes(const TableCheck& check)
{
    const std::vector<Game37ItemModel> all = RowsOf<Game37ItemModel>(check.rows);
    for (size_t i = 0; i < all.size(); ++i) {
        // Caught row by row, so that one broken maze is reported under its own index and the rows
        // after it are still checked.
        try {
            const Game37Controller maze(all[i]);
            Want(!maze.IsHedge(maze.Start()) && maze.Way().back() == maze.Home(), "no way leads to the house");
        } catch (const std::exception& mistake) {
            check.complain(i, mistake.what());
        }
    }
}
static const Table mazes { "Game37MapDataConfig", ColumnsOf<Game37ItemModel>(), CheckMazes };

void Game37Node::InitGameDataAndPnl()
{
    HOTFIX();
    map->onTrodden.Add(this, [this] { idleTime = 0; });
    map->onHome.Add<&Game37Node::OnHome>(this);
    hint->onChanged.Add(this, [this](Game37Hint::Way way) {
        TellWay(way);
        if (!gameRoot->briefTeach || !gameRoot->briefTeach->IsToSpeak()) // The child has heard the other one.
            SaySentence();
    });
    rightAnim->lastEndAction.Add(this, [this] { RightAction(1, -1); });
}

void Game37Node::LoadRoundScene()
{
    HOTFIX();
    const std::vector<Game37ItemModel> all =
        RowsOf<Game37ItemModel>(GetJsonData("Game37MapDataConfig").value_or(Json(Json::Array())));
    const int number = Round().Maze();
    // The table is counted from 1, the vector from 0: number 1 takes all[0]. A number outside the
    // table, or a table that could not be read, is logged and leaves `maze` as it was.
    if (number >= 1 && number <= std::ssize(all))
        maze = all[number - 1];
    else
        LogUtils::LogError(fmt::format("Game37配表错误 ，RoundId不正确，服务器下发{},配表关数不够", number), true);
    map->Init(Game37Controller(maze), GameMap(gameId).GetTargetMapData(Round().mapId).cellSizeWidth);
    hint->object->SetActive(true);
    TellWay(hint->Show(Round().isFlat));
}

void Game37Node::TellWay(Game37Hint::Way way)
{
    HOTFIX(way);
    struct Sentence {
        std::string_view voice, textId;
    };
    // In the order of Game37Hint::Way, which is the index: Phone, Tray, Keys. A new way needs its
    // sentence here, or at() throws.
    constexpr std::array sentences { Sentence { "briefTeach_37", "30021037030" },
        Sentence { "Game37Tray", "30021037040" }, Sentence { "Game37Keys", "30021037050" } };
    const Sentence& sentence = sentences.at(way);
    SayInstead(sentence.voice, sentence.textId);
}

void Game37Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    PlayBeside("GameEnterOrExit");
    if (isEnter)
        map->PlayEnterAnim(std::move(callback));
    else
        map->PlayExitAnim(std::move(callback));
}

void Game37Node::RoundStart()
{
    HOTFIX();
    map->isPlaying = true;
}

void Game37Node::RoundOver()
{
    HOTFIX();
    map->isPlaying = false;
    map->startObj->object->SetActive(false);
}

std::string Game37Node::GetDepValue()
{
    HOTFIX();
    // The size of the maze in cells goes in: 3 rows of 4 give 12.
    return PerSecond(float(maze.row * maze.rank));
}

void Game37Node::OnHome()
{
    HOTFIX();
    KeepWin();
    ShowRight(map->Home());
    Praise();
    // The next LoadRoundScene switches it on again.
    hint->object->SetActive(false);
    liangliang->Feel(Mood::Glad, 2);
    rightAnim->object->SetWorldAt(map->Home()->WorldAt());
    rightAnim->object->SetActive(true);
}
