/*
 * Moves the belts, shows what the controller has dealt, and turns taps into parts that jump into
 * robots. Init must come first, as it sets up the controller and one column of items for each of
 * the controller's columns. Update advances `way`, and Place derives each position from it and has
 * a column dealt anew when it wraps. A tap goes through OnPress to Take, which tells the
 * controller at once, while the picture arrives only after `jump`. A whole robot is reported by
 * onRobot, and whoever listens calls ShowNext when the next one may appear.
 */
#include "games/game27/Game27Board.h"
#include "framework/AudioManager.h"
#include "framework/EternalAppObject.h"
#include "framework/UIUtils.h"
#include "games/framework/Answer.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game27Item, Component)
COMPONENT(RobotItem, Component)
COMPONENT(Game27Board, Component)

void Game27Board::Created() { Touch::On(belts)->onPress.Add<&Game27Board::OnPress>(this); }

constexpr float pitch = 333, width = 200; // of a belt or robot, and of a column

void Game27Board::Init(const Game27Round& config, bool isEndless)
{
    HOTFIX(config, isEndless);
    round = config;
    const float height = pitch * float(round.rowCount), right = *EternalAppObject::canvasWidth / 2;
    window->SetSize({ window->Size().x, height + 72 });
    belts->SetEdges({ window->At().x, -height }, { right, 0 }); // They begin under the robots.

    // The columns together are wider than the canvas: at 1280 points there are 7, which make 1400.
    const int count = int(*EternalAppObject::canvasWidth / width) + 1;
    controller.Init(round, count, int(RobotTfs.size()), isEndless);
    UIUtils::DestroyChildren(belts);
    columns.assign(size_t(count), {});
    // It goes back to zero together with the columns' rounds; otherwise Place below would take the
    // columns for wrapped and deal them again.
    way = 0;
    speed = round.moveTime;
    isHasty = !isEndless; // Nobody likes to wait for the next part; against the clock the belts' own speed counts.
    for (int i = 0; i < count; ++i) {
        for (int row = 0; row < round.rowCount; ++row) {
            const Ref<Object> item = itemTf->Copy(belts);
            item->SetActive(true);
            columns[i].items.push_back(item->Find<Game27Item>());
        }
        ShowColumn(i);
    }
    Place();

    UIUtils::DestroyChildren(strip);
    robots.clear();
    next = 0;
    for (const int kind : controller.TargetRobots)
        AddRobot(kind);
    const int free = std::max(round.rowCount - int(robots.size()), 0); // Fewer robots stand in the middle.
    // With 3 rows and one robot, 2 places are free and the strip goes down by 333, so that the
    // robot's centre is at -499.5, half of 999.
    strip->SetAt({ 0, -pitch * float(free) / 2 });
    ShowNext();
}

void Game27Board::AddRobot(int kind)
{
    const Ref<Object> robot = RobotTfs.at(kind)->Copy(strip);
    // The size before the push is the new robot's index: the first stands at -166.5, the second at
    // -499.5.
    robot->SetAt({ 0, -pitch * (float(robots.size()) + 0.5f) });
    robot->SetActive(true);
    robots.push_back(robot->Find<RobotItem>());
}

// ---- The belts ----

void Game27Board::Update()
{
    HOTFIX();
    if (!isMove)
        return;
    constexpr float hurry = 600, perSecond = 6;
    // While no part is in sight, hasty belts run at 600 or more; as soon as one is, they return to
    // the round's speed.
    const float wanted = isHasty && !NextPart() ? std::max(hurry, round.moveTime) : round.moveTime;
    // A share of the gap is closed each frame, a tenth of it at 60 frames a second. The limit of 1
    // keeps a long frame from overshooting.
    speed += (wanted - speed) * std::min(perSecond * Clock::step, 1.f);
    way += speed * Clock::step;
    Place();
}

Ref<Object> Game27Board::NextPart() const
{
    HOTFIX();
    // The belts begin under the middle of the window, so half its width is hidden from view.
    const float seen = belts->Area().Width() - window->Size().x / 2;
    Ref<Object> next;
    // Starting at half the visible width leaves out parts that are not in sight. Positions count
    // from the right edge and are negative to the left: with 1000 points in sight, a part at -450
    // is 50 off the middle, and one at -1010 is too far.
    float nearest = seen / 2;
    for (const Column& column : columns)
        for (const Ref<Game27Item>& item : column.items)
            if (const float off = std::abs(-item->object->At().x - seen / 2); item->isTarget && off < nearest) {
                nearest = off;
                next = item->seat;
            }
    return next;
}

void Game27Board::Place()
{
    const float length = width * float(columns.size());
    for (int i = 0; i < std::ssize(columns); ++i) {
        Column& column = columns[i];
        // Each column is 200 points ahead of the one after it in the distance covered. With 7
        // columns the last starts at 1200; after 200 more it reaches 1400, its rounds become 1,
        // and it is back at the right edge, 100 points outside.
        const float gone = way + width * float(i);
        if (const int rounds = int(gone / length); rounds != column.rounds) {
            column.rounds = rounds;
            // The controller has to deal before the column is shown, since ShowColumn only reads
            // the result.
            controller.SelectSprite(i);
            ShowColumn(i);
        }
        for (int row = 0; row < round.rowCount; ++row)
            column.items[row]->object->SetAt({ width / 2 - std::fmod(gone, length), -pitch * (float(row) + 0.5f) });
    }
}

void Game27Board::ShowColumn(int number)
{
    const Game27Controller::Column& column = controller.columns[number];
    for (int row = 0; row < round.rowCount; ++row) {
        const Ref<Game27Item> item = columns[number].items[row];
        // A column without a part has row -1, which matches no item, so all its places become
        // bare.
        item->isTarget = row == column.row;
        item->part->object->SetActive(item->isTarget);
        if (!item->isTarget)
            continue;
        // The picture is that of the robot whose turn it is. After the last robot the controller's
        // columns are empty, so this index is not read past the end.
        const Ref<Picture> part = RobotTfs.at(controller.TargetRobots.at(controller.progressIndex))
                                      ->Find<RobotItem>()
                                      ->RawImages.at(size_t(column.part));
        constexpr float room = 160, most = 1.5f;
        const Vec2 size = part->object->Size();
        item->part->SetSprite(part->GetSprite());
        // The longer side is brought to 160, but nothing grows by more than half: 200 x 100
        // becomes 160 x 80, and 80 x 40 becomes 120 x 60.
        item->part->object->SetSize(size * std::min(room / std::max(size.x, size.y), most));
        item->part->object->SetAngles(part->object->Angles());
    }
}

// ---- The child ----

// A part takes taps from around it, above its bare neighbours: it moves, and fingers are small. Small children tap
// twice: the second tap finds the place bare, and means nothing.
void Game27Board::OnPress(const TouchEvent& touch)
{
    constexpr double twice = 0.4;
    if (!isMove)
        return;
    // Relative to the belts' upper right corner, as the items' own positions are.
    const Vec2 at = belts->OnPlane(touch.at) - belts->Area().max;
    // Half widths and heights. 150 goes beyond a column's half of 100, into its neighbours; 165
    // stays just below half the pitch, so that rows do not overlap.
    constexpr Vec2 reach { 150, 165 }, place { 90, 90 };
    float nearest = reach.Length();
    // Carried out after the search, so that one tap does one thing at most and the columns do not
    // change under the loop.
    std::function<void()> deed;
    for (int i = 0; i < std::ssize(columns); ++i)
        for (int row = 0; row < round.rowCount; ++row) {
            const Ref<Game27Item> item = columns[i].items[row];
            const Vec2 off = item->object->At() - at, room = item->isTarget ? reach : place;
            if (std::abs(off.x) > room.x || std::abs(off.y) > room.y)
                continue;
            // A part replaces a bare place found earlier, and a nearer part replaces a farther
            // one.
            if (item->isTarget && off.Length() <= nearest) {
                nearest = off.Length();
                deed = [this, i, row] { Take(i, row); };
            } else if (!deed && Clock::now - takenAt > twice) {
                deed = [this, item] { onWrong(item->seat); };
            }
        }
    if (deed)
        deed();
}

void Game27Board::Take(int column, int row)
{
    HOTFIX(column, row);
    // Scripts can call this too, with a place that has no part.
    if (controller.columns.at(column).row != row)
        return onWrong(columns.at(column).items.at(row)->seat);
    // Both the robot and the copy are needed from before the change: ShowColumn hides the riding
    // part, and FinishRobot may pass the turn on.
    const Ref<RobotItem> robot = CurrentRobot();
    const Ref<Object> riding = columns.at(column).items.at(row)->part->object, flying = riding->Copy(object);
    flying->SetWorldAt(riding->WorldAt());
    const int part = controller.DownClick(column, row);
    takenAt = Clock::now;
    ShowColumn(column);
    onPart();

    const Ref<Picture> home = robot->RawImages.at(size_t(part));
    const Vec3 from = flying->WorldAt();
    // The scale at the end of the jump: a part 160 wide whose home is 120 wide shrinks to 0.75.
    const float smaller = home->object->Size().x / flying->Size().x;
    Animate(&*flying, 0.f, 1.f, jump,
        [=](float way) { // The robots may roll on meanwhile.
            constexpr float high = 260;
            // The home is read anew each frame, as it may move. The arc adds nothing at either end
            // and 260 halfway.
            flying->SetWorldAt(Mix(from, home->object->WorldAt(), way) + Vec3 { 0, 4 * high * way * (1 - way), 0 });
            flying->SetScale(1 + (smaller - 1) * way);
        })
        .With(Ease::InOutSine)
        .Then(this, [this, flying, robot, home] {
            flying->Destroy();
            HideRawImg(robot, home->object);
        });
    // This happens at the tap, not at the landing, so onRobot comes while the last part is still
    // in the air.
    FinishRobot();
}

void Game27Board::FinishRobot()
{
    if (!controller.IsWhole())
        return;
    const Ref<RobotItem> robot = CurrentRobot();
    controller.TakeOutRobot();
    // In an endless game the controller has just appended a robot, which needs its picture here.
    if (robots.size() < controller.TargetRobots.size())
        AddRobot(controller.TargetRobots.back());
    onRobot(robot->object);
}

void Game27Board::PlayResultAnim(bool isSuccess, std::function<void()> then)
{
    HOTFIX(isSuccess, then);
    constexpr float seconds = 1;
    ShowAnswer(isSuccess ? Answer::Right : Answer::Missed, window);
    After(seconds, std::move(then));
}

void Game27Board::IsAllGroupEnd()
{
    HOTFIX();
    // The first item of a column speaks for all of it. Without columns the callback runs at once.
    for (const Column& column : columns)
        if (!column.items.front()->isMoveEnd)
            return;
    callBack();
    callBack = {};
}

// ---- The robots ----

void Game27Board::HideRawImg(Ref<RobotItem> robot, Ref<Object> part)
{
    HOTFIX(robot, part);
    const auto home =
        std::ranges::find_if(robot->RawImages, [&](const auto& one) { return one->object == part.Get(); });
    // A part that is already visible, or belongs to another robot, changes nothing, so each part
    // lights one dot only.
    if (home == robot->RawImages.end() || part->IsActive())
        return;
    AudioManager::Instance()->PlayBeside("GameAddGrid");
    part->SetActive(true);
    ScaleTo(part, 1, 0.3f).From(1.25f).With(Ease::Pop);
    // Dots light up in the order of arrival, whichever part it is.
    const Ref<Picture> dot = robot->Progress.at(robot->progressIndex++);
    dot->SetColor(checkColor);
    ScaleTo(dot, 1, 0.3f).From(1.6f).With(Ease::Pop);

    // A module may bring what nobody has caught.
    const bool isItsTurn = controller.progressIndex < std::ssize(robots) && robot == CurrentRobot();
    // After a normal catch the controller already has the part, so Give returns false and the work
    // ends here.
    if (!isItsTurn || !controller.Give(int(home - robot->RawImages.begin())))
        return;
    for (int column = 0; column < std::ssize(columns); ++column)
        ShowColumn(column); // It may have been on its way.
    FinishRobot();
}

void RobotItem::Wake()
{
    HOTFIX();
    AudioManager::Instance()->PlayBeside("RobotBeep");
    // The order of the pictures matters: the arm must be the first and the head the last.
    const Ref<Object> arm = RawImages.front()->object, head = RawImages.back()->object;
    const Vec2 at = head->At();
    const float still = arm->Angles().z;
    FadeTo(head->Child("Asleep"), 0, 0.15f);
    Sequence(MoveTo(head, at + Vec2 { 0, 14 }, 0.12f).With(Ease::Out), MoveTo(head, at, 0.2f).With(Ease::Pop));
    Sequence(TurnTo(arm, still + 26, 0.14f), TurnTo(arm, still - 14, 0.2f), TurnTo(arm, still + 26, 0.2f),
        TurnTo(arm, still, 0.16f));
}

void Game27Board::ShowNext()
{
    HOTFIX();
    if (next == std::ssize(robots))
        return;
    constexpr float seconds = 0.5f;
    AudioManager::Instance()->PlayBeside("GameEnterOrExit");
    const Ref<RobotItem> robot = robots[next++];
    const Ref<Object> glass = robot->glass;
    robot->dots->SetActive(true);
    MoveTo(glass, glass->At() + Vec2 { 0, 40 }, seconds);
    FadeTo(glass, 0, seconds).Then(this, [glass] { glass->SetActive(false); });
    // The strip rolls only when the robot shown would stand below the last row: with 3 rows, the
    // fourth moves it up by 333.
    if (const int above = next - round.rowCount; above > 0)
        MoveTo(strip, { 0, pitch * float(above) }, seconds).With(Ease::InOut);
}
