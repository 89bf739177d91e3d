#include "games/game19/Game19Board.h"
#include "framework/AudioManager.h"
#include "framework/EternalAppObject.h"
#include "framework/UIUtils.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Particles.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"
#include <algorithm>
#include <numbers>

COMPONENT(Game19Train, Component)
COMPONENT(Game19Board, Component)

using enum Game19Forward;

static Sprite Look(std::string_view name)
{
    return Sprite("Game/SingleGame/SingleGame19/Sprite/DefaultLoad/" + std::string(name));
}

Vec2 Game19Board::PlaceOf(int cell) const
{
    const auto [row, column] = controller.Dim(cell);
    return Vec2 { float(column) - float(controller.columns - 1) / 2, float(controller.rows - 1) / 2 - float(row) }
    * side;
}

Vec2 Game19Board::Towards(Game19Forward way)
{
    return { float(way == RIGHT) - float(way == LEFT), float(way == UP) - float(way == DOWN) };
}

// ---- The map ----

void Game19Board::LoadRound(const Json& map)
{
    HOTFIX(map);
    Clear();
    UIUtils::DestroyChildren(under);
    UIUtils::DestroyChildren(over);
    controller.rows = int(Dim.x), controller.columns = int(Dim.y);
    controller.LoadRound(map);
    Fit();
    grounds.assign(controller.grids.size(), {});
    tops.assign(controller.grids.size(), {});

    constexpr struct {
        Game19Type type;
        const char *ground, *top;
    } looks[] = { { Game19Type::SWITCH, "Switch", "Button" }, // The rails around a switch lie on its plate.
        { Game19Type::TRACK, "Rail", "" }, { Game19Type::STARTPOINT, "Inside", "Gate" },
        { Game19Type::TARGET, "", "House" }, { Game19Type::ENV, "", "Scenery" } };
    for (const auto& look : looks)
        for (const int cell : controller.GetUse(look.type)) {
            const auto put = [&](const char* name, Ref<Object> layer) {
                if (!*name)
                    return Ref<Object>();
                const Ref<Object> piece = pieces->Child(name)->Copy(layer);
                piece->SetAt(PlaceOf(cell));
                return piece;
            };
            grounds[cell] = put(look.ground, under);
            tops[cell] = put(look.top, over);
            const std::string& name = controller.grids[cell].TargetID;
            if (look.type == Game19Type::TARGET)
                tops[cell]->Child("Face")->Find<Picture>()->SetSprite(Look(name));
            if (look.type == Game19Type::ENV)
                tops[cell]->Find<Picture>()->SetSprite(
                    name.empty() ? Sprite() : Look(name.starts_with("env") ? name + "_a" : name));
            if (look.type == Game19Type::ENV || look.type == Game19Type::STARTPOINT)
                Turn(tops[cell], look.type, controller.grids[cell].forward);
            if (look.type == Game19Type::ENV && name.empty())
                tops[cell]->SetActive(false);
            if (look.type == Game19Type::SWITCH)
                UiEventListener::Get(tops[cell])->onClick.Add(this, [this, cell](Ref<Object>) { OnTapped(cell); });
            ShowRail(cell);
        }
}

// Gates look down and scenery up as they are drawn. Without a direction nothing is seen.
void Game19Board::Turn(Ref<Object> piece, Game19Type type, Game19Forward forward)
{
    constexpr float gate[] = { 0, 90, 0, 0, 90, -90, 180, 180, 0, -90, 90 };
    constexpr float scenery[] = { 0, 0, 0, 0, 0, 0, 0, 0, 180, 90, -90 };
    piece->SetActive(forward != NONE);
    piece->SetAngle((type == Game19Type::ENV ? scenery : gate)[size_t(forward)]);
}

void Game19Board::TakeAll(bool takes)
{
    HOTFIX(takes);
    for (const int house : controller.GetUse(Game19Type::TARGET))
        RepState(house, takes);
}

void Game19Board::RepState(int house, bool takes)
{
    HOTFIX(house, takes);
    controller.grids.at(house).takesAll = takes;
    Top(house)->Child("All")->SetActive(takes);
}

void Game19Board::SetForward(int cell, Game19Forward forward)
{
    HOTFIX(cell, forward);
    const Game19Type type = controller.grids.at(cell).type;
    controller.grids[cell].forward = forward;
    ShowRail(cell);
    if (type == Game19Type::ENV || type == Game19Type::STARTPOINT)
        Turn(tops[cell], type, forward);
}

void Game19Board::Stand()
{
    HOTFIX();
    for (const Ref<Game19Train>& one : trains->FindAllBelow<Game19Train>()) {
        one->speed = 0;
        one->smoke->rate = 0;
    }
}

bool Game19Board::IsEmpty() const { return trains->FindAllBelow<Game19Train>().empty(); }

float Game19Board::GridSize(int rows, int columns)
{
    if (rows < 1 || columns < 1)
        return 0;
    return std::min(*EternalAppObject::canvasWidth / float(columns), *EternalAppObject::canvasHeight / float(rows));
}

// A map of few rails comes nearer: it is for the smallest children.
void Game19Board::Fit()
{
    gridSize = GridSize(controller.rows, controller.columns);
    Vec2 least { side * 99, side * 99 }, most = least * -1;
    for (int i = 0; i < std::ssize(controller.grids); ++i) {
        const Game19Type type = controller.grids[i].type;
        if (type == Game19Type::NONE || type == Game19Type::ENV)
            continue;
        const Vec2 at = PlaceOf(i);
        least = { std::min(least.x, at.x), std::min(least.y, at.y) };
        most = { std::max(most.x, at.x), std::max(most.y, at.y) };
    }
    constexpr Vec2 room { side * 7, side * 8 }; // between the sentence and 亮亮
    const Vec2 wanted = most - least + Vec2 { side * 1.4f, side * 1.6f };
    const float nearer = std::max(std::min(room.x / wanted.x, room.y / wanted.y), 1.f);
    object->SetScale(gridSize / side * nearer);
    object->SetAt(nearer > 1 ? (least + most) * (-0.5f * object->Scale().x) : Vec2 {});
}

void Game19Board::ShowRail(int cell)
{
    const Game19Forward forward = controller.grids[cell].forward;
    const Ref<Object> rail = grounds[cell] ? grounds[cell]->Child("Rail") : nullptr;
    if (!rail || forward > RD) // What is no rail leaves the picture as it is.
        return;
    constexpr float angles[] = { 0, 90, 0, 0, 90, -90, 180 };
    rail->SetActive(forward != NONE);
    if (!rail->IsActive())
        return;
    rail->Find<Picture>()->SetSprite(forward == H || forward == V ? line : curve);
    rail->SetAngle(angles[size_t(forward)]);
}

void Game19Board::OpenGates()
{
    HOTFIX();
    for (const int gate : controller.GetUse(Game19Type::STARTPOINT))
        Top(gate)->Find<Picture>()->SetSprite(opened);
}

void Game19Board::OnTapped(int cell)
{
    HOTFIX(cell);
    constexpr double twice = 0.3; // Small hands tap so. Where there are three rails, it may be meant.
    if (cell == tapped.cell && Clock::now - tapped.at < twice && controller.Rails(cell) < 3)
        return;
    tapped = { cell, Clock::now };
    AudioManager::PlayCommon("Game_Back");
    controller.RepSwitchState(cell);
    ShowRail(cell);
    ScaleTo(grounds[cell], 1, 0.2f).From(0.85f).With(Ease::Pop);
    onSwitch(cell);
}

int Game19Board::Taps(Ref<Object> button) const
{
    HOTFIX(button);
    std::vector<Game19Actor> coming;
    for (const Ref<Game19Train>& one : trains->FindAllBelow<Game19Train>())
        coming.push_back(one->actor);
    return controller.Taps(int(std::ranges::find(tops, button) - tops.begin()), coming);
}

// ---- Trains ----

Ref<Game19Train> Game19Board::GenActor(int gate, int home)
{
    HOTFIX(gate, home);
    Ref<Game19Train> made;
    for (const Ref<Game19Train>& one : trains->FindAllBelow<Game19Train>(Object::WithHidden))
        if (!one->object->IsActive())
            made = one;
    if (!made)
        made = train->Copy(trains)->Find<Game19Train>();
    const Game19Forward out = controller.grids.at(gate).forward;
    made->actor = { .cell = gate, .forward = out, .out = out };
    SetHome(made, home);
    made->speed = 0;
    made->smoke->rate = 0;
    Show(*made);
    made->object->SetActive(true);
    ScaleTo(made, 1, 0.25f).From(0.4f);
    constexpr float looksOut = 0.74f;
    Animate(&*made, made->actor.way, looksOut, 0.6f, [train = &*made](float way) {
        train->actor.way = way;
    }).With(Ease::Out);
    return made;
}

// It looks like who lives there.
void Game19Board::SetHome(Ref<Game19Train> train, int house)
{
    HOTFIX(train, house);
    train->face->SetSprite(Look(controller.grids.at(house).TargetID + "actor"));
    train->actor.home = house;
}

void Game19Board::Move(Ref<Game19Train> waiting, float pointsPerSecond)
{
    HOTFIX(waiting, pointsPerSecond);
    Tween::FinishAll(*waiting->object);
    waiting->speed = pointsPerSecond / gridSize;
    waiting->smoke->rate = 3;
}

void Game19Board::Clear()
{
    HOTFIX();
    for (const Ref<Object>& one : trains->Children())
        one->SetActive(false);
}

void Game19Board::Update()
{
    HOTFIX();
    for (const Ref<Game19Train>& one : trains->FindAllBelow<Game19Train>()) {
        const bool isThere = controller.Run(one->actor, one->speed * Clock::step);
        Show(*one);
        if (!isThere)
            continue;
        one->object->SetActive(false);
        onArrive(one);
    }
}

// Round a bend it follows the rail.
void Game19Board::Show(const Game19Train& running) const
{
    const auto [home, cell, forward, out, way] = running.actor;
    const Vec2 from = Towards(forward), to = out == NONE ? from : Towards(out);
    const float turned = way * std::numbers::pi_v<float> / 2;
    const bool isBend = from != to;
    const Vec2 heading = isBend ? from * std::cos(turned) + to * std::sin(turned) : from;
    const Vec2 at = isBend ? (to - from) * 0.5f - to * (0.5f * std::cos(turned)) + from * (0.5f * std::sin(turned))
                           : from * (way - 0.5f);
    running.object->SetAt(PlaceOf(cell) + at * side);
    running.object->SetAngle(std::atan2(heading.y, heading.x) * 180 / std::numbers::pi_v<float> + 90);
}
