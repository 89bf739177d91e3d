#include "games/game8/Game8Node.h"
#include "framework/EternalAppObject.h"
#include "games/framework/GameMap.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/Liangliang.h"
#include <algorithm>
#include <fmt/format.h>
#include <numeric>

COMPONENT(Game8Node, SingleGameBase)

// ---- Rounds ----

static void CheckRound(const Game8Round& round, const TableCheck& check)
{
    constexpr int lights = 10; // colours of lanterns
    const GameMapModel size = GameMap::SizeIn(check, round.mapConfigId);
    const std::vector<int> colors = round.Colors();
    Want(std::ranges::all_of(colors, [](int color) { return color < lights; }), "there are the colours 0 to 9");
    Game8Controller().GenerateFeasibleTileModels(size.mapRow, size.mapColumn, colors);
}
static const Table rounds { "Game8_*PassConfig", ColumnsOf<Game8Round>(), CheckEach<Game8Round, CheckRound> };
static const Table sizes { "Game8MapSizeConfig", GameMap::Columns(), GameMap::Check };

std::vector<int> Game8Round::Colors() const
{
    std::vector<int> colors = lineColors;
    if (isGenerateColors) {
        colors.resize(size_t(std::max(lineCount, 0)));
        std::iota(colors.begin(), colors.end(), 0);
    }
    if (std::ssize(colors) < lineCount)
        throw std::out_of_range("there are fewer colours than lines");
    colors.resize(size_t(std::max(lineCount, 0)));
    return colors;
}

void Game8Node::InitGameDataAndPnl()
{
    HOTFIX();
    stage->finger->onDown.Add<&Game8Node::OnDown>(this);
    stage->finger->onEnter.Add<&Game8Node::OnEnter>(this);
    stage->finger->onUp.Add<&Game8Node::OnUp>(this);
}

void Game8Node::LoadRoundScene()
{
    HOTFIX();
    title->SetActive(true);
    const GameMapModel size = SetLayout();
    try {
        NewBoard(size, Round().Colors());
    } catch (const std::exception& e) { // It is played with the colours that there are.
        WriteLog(LogKind::Error, fmt::format("round {} of game 8: {}", Round().roundId, e.what()));
        std::vector<int> colors(std::min(stage->definedLightColors.size(), size_t(size.mapRow * size.mapColumn / 4)));
        std::iota(colors.begin(), colors.end(), 0);
        NewBoard(size, colors);
    }
}

GameMapModel Game8Node::SetLayout()
{
    HOTFIX();
    const GameMap map(gameId);
    GameMapModel size = map.GetTargetMapData(Round().mapConfigId);
    constexpr float wide = 1.5f, smaller = 0.65f, highest = 990; // leaves room for the title
    const bool isWide = *EternalAppObject::canvasHeight / *EternalAppObject::canvasWidth < wide;
    if (const float scale = isWide ? smaller : highest / size.mapSize.y; scale < 1) {
        for (float* part :
            { &size.cellSizeWidth, &size.cellSizeHeight, &size.cellSpacingWidth, &size.cellSpacingHeight })
            *part = std::floor(*part * scale);
        size.mapSize = size.mapSize * scale;
    }
    const Ref<Grid> grid = stage->Find<Grid>();
    GameMap::SetGridLayoutGroupData(size, grid);
    grid->padding = {}; // The tiles stand in the middle, however much room is left around them.
    stage->object->SetSize(size.mapSize);
    return size;
}

void Game8Node::NewBoard(const GameMapModel& size, const std::vector<int>& colors)
{
    Controller.GenerateFeasibleTileModels(size.mapRow, size.mapColumn, colors);
    solution = Controller.solution;
    shown.clear();
    stage->GenerateObjects(Controller);
    for (const Ref<Game8Tile>& tile : stage->tiles)
        tile->enterCA->object->SetScale(0);
}

// ---- A round comes and goes ----

void Game8Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (!isEnter && isRoundSuccess && IsLastRound())
        return callback();         // The board stays lit.
    PlayBeside("GameEnterOrExit"); // The voice that praises goes on.
    enterCA->lastEndAction.Set(this, std::move(callback));
    for (const int way : { 0, 1 })
        for (Vec3& point : enterCA->pointAnimationList[way].pointList)
            point.y = enterCA->object->LocalAt().y;
    if (!isEnter) {
        Stop(lighting); // The time may end at any moment.
        stage->finger->SetOpen(false);
    }
    enterCA->PlayPoint(isEnter ? 0 : 1);
}

void Game8Node::RoundStart()
{
    HOTFIX();
    Interactable = false; // until the lanterns are lit
    lighting = Start(InitTilesEnumerator());
}

// One lantern after the other is lit, each before the last one has done.
Routine Game8Node::InitTilesEnumerator()
{
    HOTFIX_ROUTINE();
    constexpr float apart = 0.05f;
    std::vector<Ref<CommonAnimationNew>> lanterns;
    for (int i = 0; i < std::ssize(stage->tiles); ++i)
        if (Controller.IsEndPoint(i))
            lanterns.push_back(stage->tiles[i]->enterCA);
    std::ranges::shuffle(lanterns, Random());
    for (const Ref<CommonAnimationNew>& lantern : lanterns) {
        lantern->PlayAll();
        WAIT(Seconds(apart));
    }
    stage->finger->SetOpen(Interactable = true);
}

// ---- The finger ----

void Game8Node::OnDown(int tile)
{
    HOTFIX(tile);
    if (!Interactable) // The time is up.
        return;
    ShowForgotten(false);
    Controller.Press(tile);
    stage->Show(Controller);
}

void Game8Node::OnEnter(int tile)
{
    HOTFIX(tile);
    if (!Interactable) // The time is up.
        return;
    const Game8Controller::Line* finished = Controller.Enter(tile);
    stage->Show(Controller);
    if (finished) {
        PlayTempSound("Shining");
        stage->Sparkle(*finished);
    }
    CheckGameWin();
}

void Game8Node::OnUp()
{
    HOTFIX();
    Controller.Release();
    stage->Show(Controller);
}

// A lantern that waits for its twin; when none does, one whose pipe has to go over tiles that are still dark. Light
// runs along the way where pipes lie on it, and where the lantern alone was no help: so nobody goes round in circles.
Ref<Object> Game8Node::NextPiece()
{
    HOTFIX();
    const auto hasPipe = [this](int tile) { return Controller.IsDarkColored(tile); };
    const auto waits = [&](const Game8Controller::Line& line) {
        return !line.empty() && !hasPipe(line.front()) && !hasPipe(line.back());
    };
    auto line = std::ranges::find_if(solution, waits);
    if (line == solution.end())
        line = std::ranges::find_if_not(
            solution, [&](const Game8Controller::Line& one) { return std::ranges::all_of(one, hasPipe); });
    if (line == solution.end())
        return nullptr;
    if (std::ranges::any_of(*line, hasPipe) || !shown.insert(line->front()).second)
        stage->RunLight(*line, 2); // slowly enough for a finger to follow
    return stage->tiles.at(line->front())->enterCA->object;
}

std::string Game8Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(Round().lineCount));
}

void Game8Node::CheckGameWin()
{
    HOTFIX();
    if (!Controller.IsWon())
        return ShowForgotten(true);
    stage->finger->SetOpen(false);
    PlayTempSound("GameVoice_09"); // It begins with the chime.
    title->SetActive(false);
    correctCA->object->SetActive(true);
    for (const Game8Controller::Line& line : Controller.Lines)
        stage->RunLight(line, 0.9f);
    liangliang->Feel(Mood::Glad, 1);
    LetFinish(correctCA->scaleAnimationList[0].playTime);
    RightAction(1, -1);
}

// All lanterns are joined, and yet it is not done: the dark tiles ask for light.
void Game8Node::ShowForgotten(bool isShown)
{
    const Game8Controller::Line forgotten = Controller.Forgotten();
    for (const int tile : forgotten)
        stage->tiles.at(tile)->teachingBorder->SetActive(isShown);
    if (isShown && !forgotten.empty() && !IsSpeaking()) // The finger goes over many tiles.
        SaySentence();
}
