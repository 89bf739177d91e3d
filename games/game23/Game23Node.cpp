/*
 * Runs a puzzle on two boards, the model and the one that the child rearranges until it shows the
 * same figure. Both boards point at one rules object, whose contents each round replaces and
 * scatters. RoundStart then opens the input, and every report from the child's board leads to
 * OnMoved, which ends the round once the figures match. The table checks ahead of that look for
 * what a round will need: its figures, their sizes and stars that fit.
 */
#include "games/game23/Game23Node.h"
#include "stage/HotFix.h"
#include "utils/Json.h"
#include "utils/Linq.h"
#include "widgets/Liangliang.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(Game23Node, SingleGameBase)

namespace {
struct Game23MapSize { // how far the dots lie apart, and how large they are
    FIELDS(Dim, ConsultSpace, ConsultGridSize, ConsultPosY, ConsultBgSize, CheckerSpace, CheckerGridSize, CheckerPosY,
        CheckerBgSize)
    int Dim = 0;
    float ConsultSpace = 0, CheckerSpace = 0;
    std::vector<float> ConsultGridSize, CheckerGridSize;
    std::vector<float> ConsultPosY, ConsultBgSize, CheckerPosY, CheckerBgSize; // need not be there
};
}

static void CheckRound(const Game23Round& round, const TableCheck& check)
{
    Want(!round.mapId.empty(), "mapId is empty");
    for (const int figure : round.mapId) {
        // LoadRoundScene lays out the boards only from a size row with the figure's Dim, so a
        // round needs both rows.
        const Json& map = check.Row("Game23MapDataConfig", figure);
        check.Row("Game23MapSizeConfig", map["MapData"].TryGetInt("Dim", 0));
    }
}
static const Table rounds { "Game23_*PassConfig", ColumnsOf<Game23Round>(), CheckEach<Game23Round, CheckRound> };
static void CheckSize(const Game23MapSize& size, const TableCheck&)
{
    for (const std::vector<float>& dot : { size.ConsultGridSize, size.CheckerGridSize })
        Want(dot.size() >= 2 && std::min(dot[0], dot[1]) > 0, "a dot's size is two numbers, as 90,104");
}
static const Table sizes { "Game23MapSizeConfig", ColumnsOf<Game23MapSize>(), CheckEach<Game23MapSize, CheckSize> };
static const Table figures { "Game23MapDataConfig", { { "PassName", Table::Number }, { "Name" }, { "MapData" } },
    [](const TableCheck& check) {
        // Each row is built just to see whether it throws. The error is caught row by row, so that
        // a bad one does not hide those after it.
        for (size_t i = 0; i < check.rows.Count(); ++i) {
            try {
                const Game23Controller checked(check.rows[i]);
            } catch (const std::exception& error) {
                check.complain(i, error.what());
            }
        }
    } };

// From dot to dot, and from row to row: the dots are hexagons that touch but for the space.
static Vec2 StepOf(float space, const std::vector<float>& size)
{
    // A dot of 90 by 104 with a space of 10 gives 100 across and 88 down.
    return { size.at(0) + space, size.at(1) * 0.75f + space };
}

void Game23Node::InitGameDataAndPnl()
{
    HOTFIX();
    Linq::Random(themes)->SetActive(true);
    consult->SetRules(rules);
    checker->SetRules(rules);
    checker->onMoved.Add<&Game23Node::OnMoved>(this);
    UiEventListener::Get(undo, "GameClick")->onClick.Add(this, [this](Ref<Object>) {
        // Not while a star is held: the board remembers it by its number in the figure that Undo
        // would take away.
        if (Interactable && !checker->IsHeld() && rules.Undo())
            checker->Refresh();
    });
}

void Game23Node::LoadRoundScene()
{
    HOTFIX();
    checker->ComeBack();
    const std::vector<int>& all = Round().mapId;
    // When there are more rounds than figures, they begin again: with 3 figures, index 4 takes the
    // second.
    current = all.at(size_t(gameModel->currentRoundIndex) % all.size());
    const std::optional<Json> maps = GetJsonData("Game23MapDataConfig"), table = GetJsonData("Game23MapSizeConfig");
    const Json* const map = MiscUtils::MathJsonByIndex(maps.value(), std::to_string(current), "PassName");
    Want(map, fmt::format("there is no figure {}", current));
    // Assigned in place, because the boards keep a pointer to it. Scatter then overwrites the only
    // step, so Undo cannot lead back to the figure before scattering.
    rules = Game23Controller(*map);
    rules.Scatter(Round().slipped);
    for (const Game23MapSize& size : RowsOf<Game23MapSize>(table.value())) {
        if (size.Dim != rules.dim)
            continue;
        const float reach = size.CheckerGridSize.at(1) / 2;
        // The reach is 0 here because the model takes no finger; the child's board gets half a
        // dot's height, so 104 gives 52.
        consult->Load(rules.model, StepOf(size.ConsultSpace, size.ConsultGridSize), 0);
        checker->Load(rules.Now(), StepOf(size.CheckerSpace, size.CheckerGridSize), reach);
        consult->Place(size.ConsultPosY, size.ConsultBgSize);
        checker->Place(size.CheckerPosY, size.CheckerBgSize);
    }
}

void Game23Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    constexpr float leaving = 0.3f;
    if (isEnter || IsLastRound())
        callback();
    else
        After(leaving, std::move(callback));
}

void Game23Node::RoundStart()
{
    HOTFIX();
    liangliang->Say("和上面一样");
    checker->FadeIn();
    checker->isInput = true;
}

Ref<Object> Game23Node::NextPiece()
{
    HOTFIX();
    // With the input closed, as after a success, there is no piece to point at.
    const int star = checker->isInput ? rules.Astray() : Game23Controller::none;
    return star == Game23Controller::none ? nullptr : checker->points.at(star);
}

std::string Game23Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(rules.DirectionCount()));
}

void Game23Node::OnMoved()
{
    HOTFIX();
    if (!rules.IsSame())
        return;
    constexpr float hop = 0.4f, admired = 1.2f;
    // Closed first, so that no star is dragged and NextPiece gives nothing while the boards
    // celebrate. The flight begins after 0.4, well within the 1.2 handed to LetFinish, and the
    // calls below After run before it.
    checker->isInput = false;
    checker->Celebrate();
    After(hop, [this] { checker->FlyOnto(*consult); }); // The same: one sees it.
    ShowRight(consult->object);
    liangliang->Say(rules.name + "！");
    PlayTempSound(fmt::format("Game23Map_{}", current)); // It begins with the chime.
    LetFinish(admired);
    RightAction(1, -1);
}
