#include "games/game16/Game16Pass.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "games/framework/Answer.h"
#include "games/framework/GameMap.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include <numbers>

COMPONENT(Game16Pass, Component)

static const Table sizes { "Game16MapSizeConfig", GameMap::Columns(), GameMap::Check };

static GameMapModel SizeOf(int mapConfigId)
{
    constexpr float width = 1080; // Tablets have room for the same garden.
    return GameMap(MapSizeTable(16), width).GetTargetMapData(mapConfigId);
}

void Game16Pass::Created()
{
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add(this, [this](const TouchEvent&) { pressed = Clock::real; });
    touch->onClick.Add<&Game16Pass::OnClick>(this);
}

// The nearest flower that is awake takes the tap: small fingers land beside it. Whoever rests there means nothing.
void Game16Pass::OnClick(const TouchEvent& touch)
{
    constexpr double resting = 1;
    const float reach = CheckerGrid->cell.x * 0.8f;
    const auto far = [&](const Ref<DSContrl>& cell) {
        return cell->isAwake && cell->object->IsActive() ? cell->object->OnPlane(touch.at).Length() : INFINITY;
    };
    const auto nearest = std::ranges::min_element(Controls, {}, far);
    if (nearest == Controls.end() || far(*nearest) > reach || Clock::real - pressed > resting)
        return;
    AudioManager::Instance()->PlayBeside("GameClick");
    onSelectTarget(int(nearest - Controls.begin()));
}

void Game16Pass::GameLoadRound(int mapConfigId, int ejectionTimes, int jammingEjection)
{
    HOTFIX(mapConfigId, ejectionTimes, jammingEjection);
    const GameMapModel size = SizeOf(mapConfigId);
    Game16Garden grown;
    grown.Grow(size.mapRow, size.mapColumn, ejectionTimes, jammingEjection);
    Show(mapConfigId, std::move(grown));
}

void Game16Pass::Show(int mapConfigId, Game16Garden next)
{
    HOTFIX(mapConfigId, next);
    garden = std::move(next);
    ++shown;
    const auto isBar = [this](int cell) { return garden.cells[cell].type == Game16Garden::Type::Ejection; };
    answer = garden.TargetGrid;
    turns = int(std::ranges::count_if(garden.Way(), isBar));
    bars = int(std::ranges::count(garden.cells, Game16Garden::Type::Ejection, &Game16Garden::Cell::type));
    const GameMapModel size = SizeOf(mapConfigId); // without the ring, for which there must be room, too
    const float gap = size.cellSpacingWidth / size.cellSizeWidth, edge = 2 * float(size.repairSpace);
    const auto along = [&](int cells) { return float(cells) + gap * float(cells - 1); };
    const float cell = (size.mapSize.x - edge) / along(garden.ColumnCount);
    CheckerGrid->cell = { cell, cell };
    CheckerGrid->spacing = CheckerGrid->cell * gap;
    CheckerGrid->columns = garden.ColumnCount;
    object->SetSize({ size.mapSize.x, cell * along(garden.RowCount) + edge });
    Buttle->SetSize({ cell * 0.82f, cell * 0.82f });
    Buttle->SetActive(false);
    UIUtils::DestroyChildren(ways);

    for (size_t i = Controls.size(); i < garden.cells.size(); ++i)
        Controls.push_back(ContrlClone->object->Copy(CheckerGrid->object)->Find<DSContrl>());
    for (size_t i = 0; i < Controls.size(); ++i) {
        Controls[i]->object->SetActive(i < garden.cells.size());
        if (i < garden.cells.size())
            Controls[i]->FlushType(garden.cells[i]);
    }
    Layout::Now(CheckerGrid->object);
}

// ---- A garden comes and goes ----

Routine Game16Pass::PlayEnter()
{
    HOTFIX_ROUTINE();
    WAIT(Slide(1, 0));
}

Routine Game16Pass::PlayExit()
{
    HOTFIX_ROUTINE();
    WAIT(Slide(0, -1));
}

Routine Game16Pass::Slide(float from, float to)
{
    constexpr float seconds = 0.5f, away = 1800;
    PlayBeside(object, "GameEnterOrExit");
    WAIT(MoveTo(this, { to * away, object->At().y }, seconds)
             .From(Vec2 { from * away, object->At().y })
             .With(to == 0 ? Ease::Out : Ease::In));
}

void Game16Pass::ShowEjection(bool isShown)
{
    HOTFIX(isShown);
    for (size_t i = 0; i < garden.cells.size(); ++i)
        if (garden.cells[i].type == Game16Garden::Type::Ejection)
            Controls[i]->ShowEjection(isShown);
}

void Game16Pass::ShowStart()
{
    HOTFIX();
    Controls.at(garden.ShootPoint)->ShootNormal();
}

void Game16Pass::OnShowEjectionEnd(const std::vector<int>& awake)
{
    HOTFIX(awake);
    ShowStart();
    for (const int flower : awake)
        Controls.at(flower)->ShowTarget();
}

// ---- The ball ----

Routine Game16Pass::Shoot(int target)
{
    HOTFIX_ROUTINE(target);
    constexpr float grows = 0.5f;
    const int mine = shown;
    for (const int flower : garden.Targets(target))
        Controls[flower]->TargetSelecteNormal();
    Controls.at(target)->TargetSelected();
    Controls[target]->isAwake = false;

    const Ref<DSContrl> start = Controls[garden.ShootPoint];
    Tween::StopAll(*Buttle); // It may still fly through the garden before this one.
    Buttle->SetWorldAt(start->object->WorldAt());
    Buttle->SetActive(true);
    WAIT(ScaleTo(Buttle, 1, grows).From(0.f).With(Ease::Pop));
    start->ShootLight();

    std::vector<Tween> flight;
    float time = 0;
    Vec3 at = start->object->WorldAt();
    for (const int passed : garden.Way()) {
        const Ref<DSContrl> cell = Controls[passed];
        const Vec3 next = cell->object->WorldAt(), far = next - at;
        const float seconds = far.Flat().Length() / (MoveSpeed * speed);
        const Ref<Object> dots = way->Copy(ways);
        dots->SetActive(true);
        dots->SetWorldAt(at);
        dots->SetAngle(std::atan2(far.y, far.x) * 180 / std::numbers::pi_v<float>);
        SizeTo(dots, { far.Flat().Length(), dots->Size().y }, seconds).With(Ease::Linear).After(time);
        flight.push_back(MoveWorldTo(Buttle, next, seconds).With(Ease::Linear));
        time += seconds;
        After(time, [this, mine, cell, type = garden.cells[passed].type] {
            if (type == Game16Garden::Type::Target || mine != shown)
                return;
            if (type != Game16Garden::Type::Ejection)
                return cell->LightUp();
            AudioManager::Instance()->PlayBeside("Hit");
            cell->Ejection();
        });
        at = next;
    }
    WAIT(Sequence(flight));
    if (mine == shown)
        Buttle->SetActive(false);
}

Routine Game16Pass::VictoryDisplay(int from)
{
    HOTFIX_ROUTINE(from);
    constexpr float apart = 0.05f, burst = 0.6f;
    const int mine = shown;
    AudioManager::Instance()->PlayBeside("Shining");
    for (const int flower : garden.Targets(from)) {
        if (mine != shown)
            co_return;
        Controls[flower]->VictoryDisplay();
        WAIT(Seconds(apart));
    }
    WAIT(Seconds(burst));
}

void Game16Pass::Celebrate(int from)
{
    HOTFIX(from);
    Start(VictoryDisplay(from));
}
