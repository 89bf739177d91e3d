/*
 * Lays out a maze as a grid of cells and rolls a ball over it. Init replaces the last maze with
 * fresh copies of the cell template, and PlayEnterAnim brings in the garden and then the ball.
 * While isPlaying is set, Step moves the ball by the tilt, leaves footprints, lights the cells it
 * reaches and ends in ComeHome at the house. The lit cells stand in selectItems in their order,
 * which SetLine and RemoveAfterTarget rely on too, so lights and list must change together.
 */
#include "games/game37/Game37MapManager.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/Group.h"
#include "stage/HotFix.h"
#include "stage/MeshEffect.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "utils/Linq.h"
#include "widgets/CommonAnimationNew.h"

COMPONENT(Game37Item, Component)
COMPONENT(Game37MapManager, Component)

constexpr float drawn = 120; // A cell is, in the template.

// ---- A cell ----

void Game37Item::Init(const Game37Controller& maze, int cell)
{
    HOTFIX(maze, cell);
    isShow = maze.IsHedge(cell);
    // The middle of the cell, measured from the top left corner: with 5 columns, cell 7 is column
    // 2 of row 1 and goes to (300, -180).
    object->SetAt({ (float(cell % maze.Columns()) + 0.5f) * drawn, -(float(cell / maze.Columns()) + 0.5f) * drawn });
    object->SetActive(true);
    SetRoadDirection(maze.Piece(cell), !maze.HasHedgeBelow(cell));
    DownEndPoint->SetActive(cell == maze.Home());
    if (cell != maze.Start() && cell != maze.Home())
        SetDecorate();
}

void Game37Item::SetRoadDirection(RoadType type, bool hasShadow)
{
    HOTFIX(type, hasShadow);
    struct Form {
        Ref<Object> piece;
        Vec3 angles;
        Vec2 down; // of the screen, as the turned piece has it
    };
    // The RoadType is the index, so the rows must keep the order of that enum. The first row has
    // no piece.
    const Form forms[] = {
        {},
        { singleObj, {}, { 0, -1 } },
        { lineObj, {}, { 0, -1 } },
        { wallObj, {}, { 0, -1 } },
        { wallObj, { 0, 180, 0 }, { 0, -1 } },
        { wallObj, { 180, 0, 0 }, { 0, 1 } },
        { wallObj, { 0, 0, 180 }, { 0, 1 } },
        { endObj, { 0, 0, 180 }, { 0, 1 } },
        { endObj, {}, { 0, -1 } },
        { endObj, { 0, 0, -90 }, { 1, 0 } },
        { endObj, { 0, 0, 90 }, { -1, 0 } },
    };
    const auto& [piece, angles, down] = forms[size_t(type)];
    if (!piece)
        return;
    piece->SetActive(true);
    piece->SetAngles(angles);
    // The offset is in the axes of the turned piece. An end turned by -90 degrees has the screen's
    // down at its own (1, 0), so an offset of length 5 becomes (5, 0) and still falls downwards.
    for (const Ref<Shadow>& shadow : piece->FindAll<Shadow>()) {
        shadow->offset = down * shadow->offset.Length();
        shadow->SetOn(hasShadow);
    }
}

void Game37Item::SetDecorate()
{
    HOTFIX();
    const std::vector<Ref<Object>>& all = isShow ? decorateImgs : ground;
    const int ofTen = isShow ? 2 : 3;
    if (Random::Below(10) < ofTen)
        Linq::Random(all)->SetActive(true);
}

void Game37Item::Light()
{
    HOTFIX();
    for (const Ref<Object>& decoration : ground)
        decoration->SetActive(false);
    select->SetActive(true);
}

void Game37Item::Darken()
{
    HOTFIX();
    select->SetActive(false);
    for (const Ref<Object>& line : lines)
        line->SetActive(false);
}

void Game37Item::FadeIn()
{
    HOTFIX();
    FadeTo(this, 1, Random::Between(0.5f, 1.5f)).Then(this, [this] {
        for (const Ref<Object>& decoration : decorateImgs)
            if (decoration->IsActive())
                decoration->Find<CommonAnimationNew>()->PlayScale(0);
    });
}

// ---- The garden ----

void Game37MapManager::Init(Game37Controller maze, float cellSize)
{
    HOTFIX(maze, cellSize);
    for (const Ref<Game37Item>& old : std::exchange(AllItems, {}))
        old->object->Destroy();
    UIUtils::DestroyChildren(mCloeObjParent);
    selectItems.clear();
    Controller = std::move(maze);
    columns = Controller.Columns();
    home = Controller.Home();

    object->SetSize(Vec2 { float(columns), float(Controller.Rows()) } * drawn);
    constexpr float widest = 936; // A wide window may become narrow while the ball rolls.
    const Vec2 room { widest, object->Parent()->Area().Height() };
    // The tightest limit wins. The tutorial's 4 by 3 cells measure 480 by 360: 190 / 120 gives
    // 1.58 and 936 / 480 gives 1.95, so 1.58 holds unless the parent is lower than 570.
    const float scale = std::min({ cellSize / drawn, room.x / object->Size().x, room.y / object->Size().y });
    object->SetScale(scale);
    for (int cell = 0; cell < Controller.Count(); ++cell) {
        const Ref<Game37Item> item = itemTf->Copy(itemParent)->Find<Game37Item>();
        item->Init(Controller, cell);
        AllItems.push_back(item);
        if (item->isShow)
            item->Find<Group>()->SetOpacity(0);
    }
    startObj->object->SetActive(false);
    // Dividing by the garden's scale cancels it, so the ball measures ballSize on a large maze as
    // on a small one.
    startObj->object->SetScale(ballSize / startObj->object->Size().x / scale);
}

void Game37MapManager::PlayEnterAnim(std::function<void()> callback)
{
    HOTFIX(callback);
    mapAnim->lastEndAction.Set(this, [this, callback = std::move(callback)] {
        for (const Ref<Game37Item>& item : AllItems)
            if (item->isShow)
                item->FadeIn();
        const Ref<Object> ball = startObj->object;
        ball->SetWorldAt(AllItems.at(Controller.Start())->object->WorldAt());
        ball->SetActive(true);
        ScaleTo(ball, ball->Scale(), 0.4f).From(Vec3 {}).With(Ease::Pop);
        trodden = ball->WorldAt().Flat();
        Mark(Controller.Start());
        callback();
    });
    mapAnim->PlayPoint(0);
}

void Game37MapManager::PlayExitAnim(std::function<void()> callback)
{
    HOTFIX(callback);
    mapAnim->lastEndAction.Set(this, std::move(callback));
    mapAnim->PlayPoint(1);
}

void Game37MapManager::Step()
{
    HOTFIX();
    if (!isPlaying)
        return;
    const Vec2 before = startObj->At();
    startObj->MoveTo(before + hint->Tilted() * strength);
    LeaveTrail(before);
    const Vec2 at = itemParent->ToOwn(startObj->object->WorldAt()).Flat();
    const Rect& area = itemParent->Area();
    // Counted in cells from the top left corner, with y downwards: 192 to the right and 156 down
    // is (1.6, 1.3), which is cell 6 in a maze of 5 columns.
    const int cell = Controller.Reached(Vec2 { at.x - area.min.x, area.max.y - at.y } / drawn);
    if (cell < 0)
        return;
    Mark(cell);
    if (cell == home)
        ComeHome();
}

void Game37MapManager::LeaveTrail(Vec2 before)
{
    constexpr float apart = 100;
    // Measured straight from where the ball was at the last print, so rolling to and fro within
    // 100 points leaves none.
    if ((startObj->At() - trodden).Length() <= apart)
        return;
    const Ref<Object> print = mCloeObj->Copy(mCloeObjParent);
    print->SetWorldAt({ before.x, before.y, 0 });
    print->SetActive(true);
    trodden = startObj->At();
    onTrodden();
}

void Game37MapManager::Mark(int cell)
{
    // Rolling back over a lit cell neither lists it twice nor changes its place in the order.
    if (AllItems.at(cell)->select->IsActive())
        return;
    AllItems.at(cell)->Light();
    selectItems.push_back(cell);
}

void Game37MapManager::Join(int last, int cell, float pause)
{
    // The last cell shows its half of the line at once, the next cell the other half after the
    // pause. Two sides further on, modulo 4, is the opposite side: 1 meets 3, and 3 meets 1.
    const Game37Controller::Side side = Controller.SideOf(last, cell);
    if (side == Game37Controller::None)
        return;
    AllItems.at(last)->lines[side]->SetActive(true);
    AfterReal(pause, [there = AllItems.at(cell)->lines[(side + 2) % 4]] {
        if (there)
            there->SetActive(true);
    });
}

void Game37MapManager::SetLine(int cell)
{
    HOTFIX(cell);
    constexpr float pause = 0.5f;
    if (!selectItems.empty())
        Join(selectItems.back(), cell, pause);
    // Afterwards the cell is in the list once, and last: with 4, 5, 6 lit, SetLine(5) leaves 4, 6,
    // 5. Join has to come before, as it needs the old last cell.
    Mark(cell);
    std::erase(selectItems, cell); // It may have been passed before. The way goes on from here.
    selectItems.push_back(cell);
}

void Game37MapManager::RemoveAfterTarget(std::optional<int> cell)
{
    HOTFIX(cell);
    int next = cell.value_or(0);
    // An empty optional equals no number, so without a cell all goes dark, as it does for a cell
    // that is not listed. Otherwise next ends as the one that followed the target: with 4, 5, 6
    // and target 4 it is 5, and the line from 4 to 5 goes out.
    while (!selectItems.empty() && selectItems.back() != cell) {
        next = selectItems.back();
        AllItems.at(next)->Darken();
        selectItems.pop_back();
    }
    if (!cell)
        return;
    if (const auto side = Controller.SideOf(*cell, next); side != Game37Controller::None)
        AllItems.at(*cell)->lines[side]->SetActive(false);
}

// It slips in at the door, and the way that it has found flashes from the start to there.
void Game37MapManager::ComeHome()
{
    HOTFIX();
    constexpr float wave = 0.6f, inTheDoor = 0.6f;
    // Cleared first, so that Step lets go of the ball and cannot bring it home twice.
    isPlaying = false;
    const Ref<Object> ball = startObj->object;
    MoveWorldTo(ball, Home()->ToWorld({ 0, -30, 0 }), 0.25f);
    ScaleTo(ball, ball->Scale() * inTheDoor, 0.25f);
    const std::vector<int> way = Controller.Way();
    // The flashes start within 0.6 seconds: on a way of 6 cells the fourth begins after 0.3. The
    // start has no cell before it and is given as its own.
    for (size_t i = 0; i < way.size(); ++i)
        After(wave * float(i) / float(way.size()), [this, cell = way[i], last = way[i > 0 ? i - 1 : 0]] {
            Mark(cell);
            Join(last, cell, 0);
            Sequence(ScaleTo(AllItems.at(cell)->select, 2.2f, 0.12f), ScaleTo(AllItems.at(cell)->select, 1, 0.25f));
        });
    // Listeners are called at once, while the ball is still slipping in and the flashes still run.
    onHome();
}
