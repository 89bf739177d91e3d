#include "games/framework/GameConfig.h"
#include "content/Table.h"
#include "framework/TipManager.h"
#include "games/framework/SingleGameBase.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
#include "utils/LogUtils.h"
#include "utils/StringUtils.h"
#include <charconv>
#include <cmath>
#include <fmt/format.h>

static Table::Column Number(std::string name, std::string_view usual)
{
    return { .name = std::move(name), .holds = Table::Number, .usual = usual };
}
static const std::vector<Table::Column> levelColumns { { "Level", Table::Number }, { "PassRound" },
    Number("GameTime", "-1"), Number("ErrorTimes", "-1"), Number("Teach", "0"), Number("TargetScore", "-1"),
    Number("SurplusTimeAddScore", "0"), Number("SurplusErrorToScore", "0"), Number("FailSwitch", "0"),
    { .name = "ClickRightScore", .usual = "10" }, { .name = "ClickWrongScore", .usual = "0" },
    { "Age", Table::Optional } }; // The server reads it: for whom the level is, if not for children from 3 to 10.
static const Table starRows { "Game*ScoreToStar",
    { { "Level", Table::Number }, Number("Star1Score", "0"), Number("Star2Score", "0"), Number("Star3Score", "0"),
        { "Star1Time", Table::Number }, { "Star2Error", Table::Number }, { "Star2Time", Table::Number },
        { "Star1Error", Table::Number }, { "UsualTime", Table::Optional } } }; // The last one is for the server, too.

using Util::StringUtils::Split;

template <class Number> static Number Read(const std::string& text)
{
    Number value {};
    const char* end = text.data() + text.size();
    if (const auto [stopped, error] = std::from_chars(text.data(), end, value);
        error != std::errc() || stopped != end || !std::isfinite(float(value)))
        throw std::invalid_argument("\"" + text + "\" is no such number");
    return value;
}

// "10" for all items, or "1:10|2:5"
template <class Number> static std::map<int, float> ReadScores(const std::string& cell)
{
    if (cell.find(':') == cell.npos)
        return { { -1, float(Read<Number>(cell)) } };
    std::map<int, float> scores;
    for (const std::string& entry : Split(cell, '|')) {
        const size_t colon = std::min(entry.find(':'), entry.size() - 1);
        if (!scores.emplace(Read<int>(entry.substr(0, colon)), float(Read<Number>(entry.substr(colon + 1)))).second)
            throw std::invalid_argument("\"" + cell + "\" names an item twice");
    }
    return scores;
}

static const Json& FindRow(const Json* table, std::string_view value, std::string_view column, std::string_view name)
{
    const Json* row = !table ? nullptr
        : column.empty()     ? MiscUtils::MathJsonByIndex(*table, value, 0)
                             : MiscUtils::MathJsonByIndex(*table, value, column);
    if (!row)
        throw std::invalid_argument(fmt::format("{} has no row {}", name, value));
    return *row;
}

static GameCommonConfig ReadLevel(const Json& row)
{
    GameCommonConfig level;
    ReadCell(Value<std::vector<std::string>>::type, &level.allRoundByLevel, row.TryGetString("PassRound", ""));
    level.allRoundNum = int(level.allRoundByLevel.size());
    if (level.allRoundByLevel.empty())
        return level;
    level.gameTime = row.TryGetInt("GameTime", 0);
    level.maxWrongCount = row.TryGetInt("ErrorTimes", 0);
    level.isTeach = row.TryGetInt("Teach", 0);
    level.targetScore = row.TryGetInt("TargetScore", -1);
    level.surplusTimeScore = row.TryGetInt("SurplusTimeAddScore", 0);
    level.surplusWrongScore = row.TryGetInt("SurplusErrorToScore", 0);
    level.failSwitch = row.TryGetBoolBy_1_0("FailSwitch", false);
    level.clickRightScoreDic = ReadScores<float>(row["ClickRightScore"].Text());
    level.clickWrongScoreDic = ReadScores<int>(row["ClickWrongScore"].Text());
    return level;
}

// So many right answers end a round; games without this column count in their own way.
static int TargetNumber(const Json& round, std::string_view table)
{
    const Table* const rounds = Table::Find(table);
    const Table::Column* const column = rounds ? rounds->FindColumn("targetNumber") : nullptr;
    return column ? Read<int>(round.TryGetStringIgnoreCase(column->name).value_or(column->missing)) : 1;
}

// Each level has a row of stars, and rounds that come to an end.
static void CheckLevels(const TableCheck& check)
{
    constexpr std::string_view ending = "Config";
    constexpr int patience = 1000, longest = 3600; // right answers in a round; seconds of a countdown
    const std::string rounds = std::string(check.name.substr(0, check.name.size() - ending.size())) + "PassConfig",
                      stars = std::string(check.name.substr(0, check.name.find('_'))) + "ScoreToStar";
    Want(check.rows.Count() > 0, "there are no levels");
    for (size_t i = 0; i < check.rows.Count(); ++i) {
        try {
            const GameCommonConfig level = ReadLevel(check.rows[i]);
            const std::string number = check.rows[i]["Level"].Text();
            FindRow(&check.Beside(stars), number, "Level", stars);
            Want(!level.allRoundByLevel.empty(), "PassRound names no round");
            for (const std::string& id : level.allRoundByLevel) {
                const int target = TargetNumber(check.Row(rounds, id), rounds);
                const bool hasEnd =
                    level.failSwitch && ((level.gameTime > 0 && level.gameTime <= longest) || level.targetScore > 0);
                Want(hasEnd || target > 0, "nothing ends its round " + id);
                Want(hasEnd || target <= patience,
                    fmt::format("TargetNumber {} of its round {} has no end", target, id));
            }
        } catch (const std::exception& mistake) {
            check.complain(i, mistake.what());
        }
    }
}
static const Table freeLevels { "Game*_1Config", levelColumns, CheckLevels },
    taskLevels { "Game*_2Config", levelColumns, CheckLevels };

static GameDataToStarConfig ReadStars(const Json& row)
{
    const auto read = [&](std::string_view column) { return row.TryGetInt(column, 0); };
    return { .scoreToStar1 = read("Star1Score"),
        .scoreToStar2 = read("Star2Score"),
        .scoreToStar3 = read("Star3Score"),
        .timeToStar1 = read("Star1Time"),
        .errorToStar2 = read("Star2Error"),
        .errorToStar1 = read("Star1Error"),
        .timeToStar2 = read("Star2Time") };
}

protocol::GameMode GameConfig::ModeOfTables(protocol::GameMode mode)
{
    return mode == protocol::GAME_MODE_TEST || mode == protocol::GAME_MODE_TRAINING_CAMP_TASK ? protocol::GAME_MODE_FREE
                                                                                              : mode;
}

GameConfig::GameConfig(int gameId, int gameLevel, std::shared_ptr<GameRoundConfig> round)
    : roundConfig(std::move(round))
{
    commonConfig.gameId = gameId;
    commonConfig.gameLevel = gameLevel;
    try {
        const protocol::GameMode mode = ModeOfTables(SingleGameManager::Instance().gameMode);
        RefreshAllJsonData(gameId, mode);
        const std::string level = std::to_string(gameLevel);
        const Json& levels = allTypeGameConfigs[mode];
        commonConfig = ReadLevel(FindRow(&levels, level, "Level", fmt::format("Game{}_{}Config", gameId, int(mode))));
        commonConfig.gameId = gameId;
        commonConfig.gameLevel = gameLevel;
        commonConfig.maxLevel = int(levels.Count());

        const std::string starTable = fmt::format("Game{}ScoreToStar", gameId);
        const std::optional<Json> stars = SingleGameManager::GetGameJsonDataByGameId(starTable, std::to_string(gameId));
        gameDataToStarConfig = ReadStars(FindRow(stars ? &*stars : nullptr, level, "Level", starTable));

        if (commonConfig.allRoundByLevel.empty())
            throw std::invalid_argument(fmt::format("level {} has no PassRound", gameLevel));
        const std::string& first = commonConfig.allRoundByLevel[0];
        roundConfig->DecodeJsonData(RoundRow(first), Read<int>(first));
    } catch (const std::exception& error) {
        TipManager::OpenTip(TipType::AlertTip, "30012000520");
        LogUtils::LogError(std::string("游戏配置表读取异常：") + error.what(), false);
    }
}

void GameConfig::RefreshAllJsonData(int gameId, protocol::GameMode configType)
{
    HOTFIX(gameId, configType);
    const protocol::GameMode mode = ModeOfTables(configType);
    const auto read = [&](std::map<protocol::GameMode, Json>& tables, std::string_view kind) {
        if (std::optional<Json> table = SingleGameManager::GetGameJsonDataByGameId(
                fmt::format("Game{}_{}{}", gameId, int(mode), kind), std::to_string(gameId)))
            tables[mode] = std::move(*table);
    };
    read(allTypeGameConfigs, "Config");
    read(allTypeRoundConfigs, "PassConfig");
}

const Json& GameConfig::RoundRow(const std::string& roundId) const
{
    const auto table = allTypeRoundConfigs.find(ModeOfTables(SingleGameManager::Instance().gameMode));
    return FindRow(table == allTypeRoundConfigs.end() ? nullptr : &table->second, roundId, "",
        fmt::format("the rounds of game {}", commonConfig.gameId));
}

void GameRoundConfig::DecodeJsonData(const Json& row, int id)
{
    HOTFIX(row, id);
    roundId = id;
    Read(row);
    decoded = row;
}

// ---- The model ----

GameModelBase::GameModelBase(std::shared_ptr<GameRoundConfig> round, SingleGameBase* game)
    : currentGame(game)
    , gameConfig(game->gameId, game->gameLevel, std::move(round))
{
}

GameRoundConfig* GameModelBase::GetNextRoundConfig()
{
    GameRoundConfig& round = *gameConfig.roundConfig;
    try {
        const std::string& id = gameConfig.commonConfig.allRoundByLevel.at(++currentRoundIndex);
        round.roundId = Read<int>(id);
        round.DecodeJsonData(gameConfig.RoundRow(id), round.roundId);
        return &round;
    } catch (const std::exception& error) {
        LogUtils::LogError(fmt::format("无指定回合config数据：gameId：{}，roundId：{}，{}",
                               gameConfig.commonConfig.gameId, round.roundId, error.what()),
            false);
        return nullptr;
    }
}

void GameModelBase::ChangeScore(float diffScore)
{
    HOTFIX(diffScore);
    currentScore = std::max(currentScore + diffScore, 0.f);
}

int GameModelBase::GetSurplusTimeScore() const
{
    HOTFIX();
    return std::max(int(currentGame->TimeLeft() * float(gameConfig.commonConfig.surplusTimeScore)), 0);
}

int GameModelBase::GetSurplusErrorScore() const
{
    HOTFIX();
    const GameCommonConfig& level = gameConfig.commonConfig;
    const int left = std::max(level.maxWrongCount - allWrongCount, 0);
    return std::max(level.surplusWrongScore * left, 0);
}
