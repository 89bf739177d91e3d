/*
 * Teaches the stroke on four leaves in a row, in three steps. The first two just speak. In the
 * third a hand draws the stroke over and over until the child touches the start; from then on the
 * child's finger draws it. Hand and child share one rules object, so the hand has to be stopped
 * and its stroke cleared before the child's first cell counts.
 */
#include "games/game29/Game29Teaching.h"
#include "games/framework/Answer.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game29Teaching, BaseTeaching)
COMPONENT(Game29Step1, BaseTeachingStep)
COMPONENT(Game29Step2, BaseTeachingStep)
COMPONENT(Game29Step3, BaseTeachingStep)

Game29Controller Game29Teaching::Row()
{
    HOTFIX_STATIC();
    Game29Controller rules;
    rules.board = { .row = 4, .rank = 1, .isStart = { 1, 0, 0, 0 }, .isShow = { 1, 1, 1, 1 } };
    // The start has to be given by hand: a controller made without a board has none, and isStart
    // alone does not set it.
    rules.start = 0;
    return rules;
}

void Game29Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    constexpr int game = 29, fourWide = 2;
    GameMapModel size = GameMap(game).GetTargetMapData(fourWide);
    // The map size meant for a wider board is cut down to a single row: the height of one cell and
    // repairSpace twice.
    size.mapSize.y = size.cellSizeHeight + 2 * float(size.repairSpace);
    map->Init(Row(), size);
    // Init leaves the head at scale 0, and here no scene animation follows that would wake it.
    map->Pop();
}

void Game29Step1::Started()
{
    HOTFIX();
    SayThen("Game29_1");
}

void Game29Step2::Started()
{
    HOTFIX();
    SayThen("Game29_2");
}

void Game29Step3::Started()
{
    HOTFIX();
    Init(false);
    rules = Game29Teaching::Row();
    map->finger->onDown.Add(this, [this](int cell) { Draw(cell, true); });
    map->finger->onEnter.Add(this, [this](int cell) { Draw(cell, false); });
    // The finger is open while the sentence is still being said, so a child can begin before the
    // hand does.
    map->finger->SetOpen(true);
    Execute(Say("Game29_3"), [this] { showing = Start(Demonstrate()); });
}

Routine Game29Step3::Demonstrate()
{
    constexpr float step = 0.5f;
    const auto at = [this](int cell) { return map->allItems[cell]->object->WorldAt(); };
    // Goes on until Draw stops it. One turn takes about 3 seconds: 0.5 of waiting, three moves of
    // 0.5 and 1 at the end.
    while (true) {
        fingerAnim->SetWorldAt(at(0));
        fingerAnim->SetActive(true);
        WAIT(Seconds(step));
        for (int cell = 0; cell < std::ssize(map->allItems); ++cell) {
            // The hand already stands on cell 0, so its first move gets next to no time.
            WAIT(MoveWorldTo(fingerAnim, at(cell), cell ? step : 0.01f).With(Ease::Linear));
            rules.Down(cell);
            map->Show(rules);
        }
        WAIT(Seconds(2 * step));
        // With an empty stroke, Show brings the leaves back and the head returns to the start.
        rules.selectItems.clear();
        map->Show(rules);
    }
}

void Game29Step3::Draw(int cell, bool isDown)
{
    HOTFIX(cell, isDown);
    if (!hasBegun) { // The hand shows it until the child begins at the head.
        if (!isDown || cell != rules.start)
            return;
        hasBegun = true;
        StopRoutine(teaching->routine); // The sentence may still be heard.
        Stop(showing);
        fingerAnim->SetActive(false);
        // The hand may have been stopped halfway, say after 0, 1, 2, and those cells are not the
        // child's.
        rules.selectItems.clear();
    }
    // The touch that stopped the hand comes through here as well and lays the first cell, so the
    // child needn't touch the start twice.
    if (!isFinish || !(isDown ? rules.Down(cell) : rules.Enter(cell)))
        return map->Show(rules);
    map->Show(rules);
    if (!rules.IsWon())
        return;
    isFinish = false;
    map->finger->SetOpen(false);
    ShowAnswer(Answer::Right, map->object);
    constexpr float pause = 0.5f;
    Execute(map->Dance(rules) + pause, [this] { teaching->OpenSettle(); });
}

Ref<Object> Game29Step3::NextPiece()
{
    HOTFIX();
    // The row is filled from left to right, so the length of the stroke is also the next cell:
    // after 0 and 1 it is 2. Once all four are done isFinish is false, and at() is not asked for a
    // cell 4.
    return hasBegun && isFinish ? map->allItems.at(rules.selectItems.size())->object : nullptr;
}

std::vector<Vec3> Game29Step3::NextWay()
{
    HOTFIX();
    std::vector<Vec3> way;
    // The way begins at the head: after two cells it is 1, 2, 3. For an empty stroke size() - 1
    // wraps round to the largest size_t, the condition fails at once and the way is empty.
    for (size_t cell = rules.selectItems.size() - 1; isFinish && cell < map->allItems.size(); ++cell)
        way.push_back(map->allItems[cell]->object->WorldAt());
    return way;
}
