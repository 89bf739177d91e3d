/*
 * Runs the lesson in a kitchen with one pot. A step checks the rules on each Update until its goal
 * holds, then leads on; the burn step runs a routine instead, which fills the pot, lights it and
 * lets it burn. All of them work on the same map, so a step finds the pot as the one before left
 * it.
 */
#include "games/game21/Game21Teaching.h"
#include "games/framework/Answer.h"
#include "stage/HotFix.h"

COMPONENT(Game21Teaching, BaseTeaching)
COMPONENT(Game21Step, BaseTeachingStep)
COMPONENT(Game21BurnStep, Game21Step)

void Game21Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    // One pot, two foods on offer, two foods in the dish, three seconds to cook.
    map->LoadGame(1, 2, { 2 }, 3);
    // With a pot chosen from the outset, Goal::Chosen could hold before the child has done
    // anything.
    map->rules.selectPenIndex = Game21Controller::none;
    map->rules.burnTime = 1000; // The child has all the time that it needs.
    map->IsPlay = true;
    map->onTakenOut.Add(this, [](Ref<Game21PenItem> pen, int) { ShowAnswer(Answer::Right, pen->body->object); });
    map->onBurnt.Add(this, [](Ref<Game21PenItem> pen) { ShowAnswer(Answer::Wrong, pen->body->object); });
    map->Show();
}

void Game21Step::Started()
{
    HOTFIX();
    SayThen(voice, [this] { trigger->SetActive(false); }); // It lies over the kitchen.
}

void Game21Step::Update()
{
    HOTFIX();
    BaseTeachingStep::Update();
    constexpr float untilItIsSeen = 1.5f;
    const Ref<Object> next = trigger->IsActive() || isOver ? nullptr : Map().Next();
    finger->SetActive(bool(next));
    if (next)
        finger->SetWorldAt(next->WorldAt());
    // Update goes on while the delayed call below is pending, and the goal may still hold. Without
    // isOver each Update would set off another call.
    if (isOver || !IsReached())
        return;
    isOver = true;
    if (goal == Goal::Empty)
        Execute(untilItIsSeen, [this] { teaching->OpenSettle(); });
    else if (goal == Goal::TakenOut)
        Execute(untilItIsSeen, [this] { Next(); });
    else
        Next();
}

bool Game21Step::IsReached() const
{
    // Only the first pot counts, and front() needs one to exist, so the map must be loaded before
    // a step updates.
    const Game21Controller::Pen& pen = Map().rules.pens.front();
    switch (goal) {
    case Goal::Chosen:
        return Map().rules.selectPenIndex == 0;
    case Goal::OneFood:
        return !pen.foods.empty();
    case Goal::TwoFoods:
        return pen.foods.size() == 2;
    case Goal::Done:
        return pen.CurrentStatu == Game47PenStatu::Done;
    case Goal::TakenOut:
        return pen.CurrentStatu == Game47PenStatu::Success;
    case Goal::Empty:
        return pen.CurrentStatu == Game47PenStatu::Empty;
    }
    return false;
}

void Game21BurnStep::Started()
{
    HOTFIX();
    Init(true, [this] { isHurried = true; }); // The tap burns it.
    StartRoutine(Burn());
}

Routine Game21BurnStep::Burn()
{
    constexpr float each = 0.5f, cooks = 1, waits = 1.5f, atOnce = 0.1f;
    // The end is fixed when the wait is made. Once isHurried is set, this wait and all later ones
    // made here end at once.
    const auto after = [this](float seconds) {
        return When([this, end = Clock::now + double(seconds)] { return isHurried || Clock::now >= end; });
    };
    const double said = Clock::now + double(Say(voice));
    const std::vector<int> menu = Map().rules.menus.front();
    for (const int food : menu) {
        Map().FoodClick(food);
        WAIT(after(each));
    }
    Map().rules.cookTime = cooks;
    Map().rules.burnTime = waits;
    Map().FireClick(0);
    WAIT(after(cooks + waits));
    // A tap may have cut the waits short with the dish still raw. Cooking and burning now take 0.1
    // seconds each, which fits into the 0.5 that follow.
    Map().rules.cookTime = Map().rules.burnTime = atOnce;
    WAIT(Seconds(each)); // It is seen.
    // Waits for what is left of the voice. If that is already over, the number is negative and the
    // wait ends at once.
    WAIT(after(float(said - Clock::now)));
    Next();
}
