#include "framework/OutLineGameManager.h"
#include "framework/CommonConfigManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Scene.h"
#include "stage/TheOnly.h"
#include "utils/Preferences.h"
#include "utils/Session.h"

COMPONENT(OutLineGameManager, Component)

using Model = OutLineGameManager::Model;

Ref<OutLineGameManager> OutLineGameManager::Instance() { return TheOnly<OutLineGameManager>(); }

void OutLineGameManager::Created() { ConfirmModel(); }

// ---- Stored as JSON, with a name for each list ----

constexpr std::pair<const char*, std::vector<int> Model::*> lists[] = {
    { "oneStarLevels", &Model::oneStarLevels },
    { "twoStarLevels", &Model::twoStarLevels },
    { "threeStarLevels", &Model::threeStarLevels },
    { "needUpdGameLevel", &Model::needUpdGameLevel },
};

static Json ToJson(const Model& model)
{
    Json row { Json::Object() };
    row.Set("gameId", model.gameId);
    for (const auto& [name, list] : lists)
        row.Set(name, Json::Array((model.*list).begin(), (model.*list).end()));
    row.Set("historyMaxLevel", model.historyMaxLevel);
    row.Set("isNeedRequest", model.isNeedRequest);
    row.Set("enableMaxLevel", model.enableMaxLevel);
    row.Set("lastGameLevel", model.lastGameLevel);
    return row;
}

static Model ModelOf(const Json& row)
{
    Model model { .gameId = row.TryGetInt("gameId", 0) };
    for (const auto& [name, list] : lists)
        if (const Json* levels = row.Find(name))
            for (const Json& level : levels->Rows())
                (model.*list).push_back(std::atoi(level.Text().c_str()));
    model.historyMaxLevel = row.TryGetInt("historyMaxLevel", 0);
    model.isNeedRequest = row.TryGetBool("isNeedRequest", false);
    model.enableMaxLevel = row.TryGetInt("enableMaxLevel", 0);
    model.lastGameLevel = row.TryGetInt("lastGameLevel", 0);
    return model;
}

void OutLineGameManager::ConfirmModel()
{
    HOTFIX();
    if (!Session::userId->empty())
        Preferences::SetText("LastId", *Session::userId);
    const std::string id = "outLineGameModels" + Preferences::GetText("LastId");
    if (id != modelId)
        winsSinceUpload.clear();
    modelId = id;

    outLineGameModels.clear();
    if (const Result<Json> stored = Json::Parse(Preferences::GetText(modelId)); stored)
        for (const Json& row : stored->Rows())
            outLineGameModels.push_back(ModelOf(row));
    // Also when a game has come with a newer version
    if (const Json* games = CommonConfigManager::GetCacheData("GameConfig"))
        for (const Json& game : games->Rows())
            if (const int gameId = game.TryGetInt("GameID", 0); !GetLineGameModel(gameId))
                outLineGameModels.push_back({ .gameId = gameId });
    Save();
}

void OutLineGameManager::Save()
{
    HOTFIX();
    Json all { Json::Array() };
    for (const Model& model : outLineGameModels)
        all.Add(ToJson(model));
    Preferences::SetText(modelId, all.Write());
}

// ---- Stars ----

Model* OutLineGameManager::GetLineGameModel(int gameId)
{
    HOTFIX(gameId);
    const auto found = std::ranges::find(outLineGameModels, gameId, &Model::gameId);
    return found == outLineGameModels.end() ? nullptr : &*found;
}

static bool Has(const std::vector<int>& levels, int level) { return std::ranges::find(levels, level) != levels.end(); }

static int StarOf(const Model& model, int level)
{
    return Has(model.threeStarLevels, level) ? 3
        : Has(model.twoStarLevels, level)    ? 2
                                             : Has(model.oneStarLevels, level);
}

int OutLineGameManager::GetStar(int gameLevel, int gameId)
{
    HOTFIX(gameLevel, gameId);
    const Model* model = GetLineGameModel(gameId);
    return model ? StarOf(*model, gameLevel) : 0;
}

bool OutLineGameManager::getLvStatus(int gameLevel, const Model& model)
{
    HOTFIX_STATIC(gameLevel, model);
    return model.isNeedRequest && Has(model.needUpdGameLevel, gameLevel);
}

void OutLineGameManager::refreshHistoryMaxLevel(Model& model)
{
    HOTFIX_STATIC(&model);
    model.historyMaxLevel = 0;
    for (const auto* levels : { &model.oneStarLevels, &model.twoStarLevels, &model.threeStarLevels })
        for (const int level : *levels)
            model.historyMaxLevel = std::max(model.historyMaxLevel, level);
}

// Stars only ever go up.
static bool Raise(Model& model, int level, int star)
{
    if (StarOf(model, level) >= star)
        return false;
    std::erase(model.oneStarLevels, level);
    std::erase(model.twoStarLevels, level);
    (star >= 3 ? model.threeStarLevels : star == 2 ? model.twoStarLevels : model.oneStarLevels).push_back(level);
    return true;
}

static bool WinHere(Model& model, int level, int star)
{
    if (!Raise(model, level, star))
        return false;
    model.isNeedRequest = true;
    if (!Has(model.needUpdGameLevel, level))
        model.needUpdGameLevel.push_back(level);
    return true;
}

void OutLineGameManager::SetLocalGameModel(int gameId, int gameLv, int starNum)
{
    HOTFIX(gameId, gameLv, starNum);
    Model* model = GetLineGameModel(gameId);
    if (model && WinHere(*model, gameLv, starNum))
        winsSinceUpload.push_back({ gameId, gameLv, starNum });
    if (model && starNum > 0 && gameLv == model->lastGameLevel)
        ++model->lastGameLevel;
    if (model)
        refreshHistoryMaxLevel(*model);
    Save();
}

void OutLineGameManager::SetTold(int gameId, int gameLv, int starNum)
{
    HOTFIX(gameId, gameLv, starNum);
    Model* model = GetLineGameModel(gameId);
    if (!model || StarOf(*model, gameLv) > starNum || !std::erase(model->needUpdGameLevel, gameLv))
        return;
    model->isNeedRequest = !model->needUpdGameLevel.empty();
    Save();
}

void OutLineGameManager::AskLevels(int gameId)
{
    HOTFIX(gameId);
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_GAME_LEVEL_RECORD_C2S);
    msg.mutable_requestgamelevelrecord()->set_gameid(gameId);
    MessageProcessor::Await(this, msg,
        [this](const protocol::Msg_S2C& answer) { KeepLevels(answer.requestgamelevelrecord()); }, nullptr,
        { .how = Asking::InTurn });
}

void OutLineGameManager::KeepLevels(const protocol::RequestGameLevelRecord_S2C& record)
{
    HOTFIX(record);
    Model* model = GetLineGameModel(record.gameid());
    if (!model)
        return;
    for (const protocol::GameLevelStatus& won : record.enablelevels())
        Raise(*model, won.gamelevel(), won.star());
    refreshHistoryMaxLevel(*model);
    model->enableMaxLevel = std::max(model->enableMaxLevel, record.enablemaxlevel()); // What was open stays open.
    model->lastGameLevel = std::max(record.lastgamelevel(), 1);
    while (Has(model->needUpdGameLevel, model->lastGameLevel)) // It has not heard of that yet.
        ++model->lastGameLevel;
    Save();
}

bool OutLineGameManager::HasNews() const { return std::ranges::any_of(outLineGameModels, &Model::isNeedRequest); }

// ---- The server's stars ----

protocol::GameStatus OutLineGameManager::GetGameStatus(const Model& model)
{
    HOTFIX_STATIC(model);
    protocol::GameStatus status;
    status.set_gameid(model.gameId);
    status.mutable_onestarlevels()->Add(model.oneStarLevels.begin(), model.oneStarLevels.end());
    status.mutable_twostarlevels()->Add(model.twoStarLevels.begin(), model.twoStarLevels.end());
    status.mutable_threestarlevels()->Add(model.threeStarLevels.begin(), model.threeStarLevels.end());
    return status;
}

void OutLineGameManager::UploadingGameModel()
{
    HOTFIX();
    ConfirmModel();
    MessageProcessor::StopWaiting(this, protocol::REQUEST_FREE_GAME_STATUS_C2S); // It would not know of these yet.
    isAsking = true;
    winsSinceUpload.clear();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::SYNC_OFFLINE_FREE_GAME_STATUS_C2S);
    auto& datas = *msg.mutable_syncofflinefreegamestatus()->mutable_datas();
    for (const Model& model : outLineGameModels)
        if (model.isNeedRequest)
            *datas.Add() = GetGameStatus(model);
    if (datas.empty())
        RequestGameModel(true);
    else
        MessageProcessor::SendHttpMessage(msg); // Its result leads to RequestGameModel.
}

void OutLineGameManager::RequestGameModel(bool commonResult)
{
    HOTFIX(commonResult);
    isAsking = commonResult;
    if (!commonResult)
        return;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_REFRESH_CLIENT_CACHE_C2S);
    msg.mutable_requestrefreshclientcache()->add_caches(protocol::CACHE_TYPE_GOLD_NUM);
    MessageProcessor::SendHttpMessage(msg);
    MessageProcessor::Await(this, MessageProcessor::Request(protocol::REQUEST_FREE_GAME_STATUS_C2S),
        [this](const protocol::Msg_S2C&) { isAsking = false; }, nullptr, { .how = Asking::UntilAnswered });
}

static const MessageProcessor::Arrival stars { protocol::REQUEST_FREE_GAME_STATUS_S2C,
    [](const protocol::Msg_S2C& answer) {
        if (const Ref<OutLineGameManager> manager = OutLineGameManager::Instance(); !manager->isAsking)
            manager->Synchronization(answer);
    } };

void OutLineGameManager::Synchronization(const protocol::Msg_S2C& msg)
{
    HOTFIX(msg);
    for (const protocol::GameStatus& status : msg.requestfreegamestatus().datas())
        SetGameStute(status);
    // What was won while the server was asked is news to it.
    for (const auto& [game, level, star] : winsSinceUpload)
        if (Model* model = GetLineGameModel(game))
            WinHere(*model, level, star);
    Save();
}

void OutLineGameManager::SetGameStute(const protocol::GameStatus& status)
{
    HOTFIX(status);
    Model* model = GetLineGameModel(status.gameid());
    if (!model)
        return;
    model->isNeedRequest = false;
    model->needUpdGameLevel.clear();
    model->oneStarLevels = { status.onestarlevels().begin(), status.onestarlevels().end() };
    model->twoStarLevels = { status.twostarlevels().begin(), status.twostarlevels().end() };
    model->threeStarLevels = { status.threestarlevels().begin(), status.threestarlevels().end() };
    refreshHistoryMaxLevel(*model);
}
