/*
 * Plays a lesson on a board with three rings on three rods: a voice speaks while rings are pointed
 * out or carried, and later the player makes the move. The telling steps hand a routine to Tell(),
 * which goes on to the next step once both picture and voice are over. The trying step waits for
 * drops on the board instead and goes on after the right one. The steps share one board and one
 * finger, so a step has to clear up what the one before may have left half done.
 */
#include "games/game20/Game20Teaching.h"
#include "framework/AudioManager.h"
#include "games/teaching/FingerTeaching.h"
#include "stage/Tween.h"

COMPONENT(Game20Teaching, BaseTeaching)
COMPONENT(Game20Step, BaseTeachingStep)
COMPONENT(Game20Step1, Game20Step)
COMPONENT(Game20Step2, Game20Step)
COMPONENT(Game20Step3, Game20Step)
COMPONENT(Game20Step4, Game20Step)

void Game20Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    // Ring n lies alone on the nth rod. The steps rely on it: ring 2 and ring 3 are both on top,
    // so the one can go onto the other at once.
    board->rules.rods = { { { 1 }, { 2 }, { 3 } } };
    board->GenerateRings();
}

// ---- Telling ----

void Game20Step::Tell(std::string_view voice, Routine shown)
{
    Init(true);
    teaching->routine = StartRoutine(TellToItsEnd(std::move(shown), Say(voice)));
}

Routine Game20Step::TellToItsEnd(Routine shown, float seconds)
{
    // The end of the voice is fixed before the picture is waited for, so the two overlap: 4
    // seconds of picture and 6 of voice take 6 in all, not 10.
    const double end = Clock::now + double(seconds);
    WAIT(std::move(shown));
    WAIT(When([end] { return Clock::now >= end; }));
    Next();
}

void Game20Step::Mark(int ring)
{
    HOTFIX(ring);
    for (int i = 1; i <= std::ssize(Board().rings); ++i) {
        const Ref<Game20Ring> one = Board().rings[size_t(i) - 1];
        one->border->SetActive(i == ring);
        FadeTo(one, ring == 0 || i == ring ? 1 : 0.4f, 0.2f);
    }
}

void Game20Step1::Started()
{
    HOTFIX();
    Tell("Game20_1", ShowRings());
}

Routine Game20Step1::ShowRings()
{
    WAIT(Seconds(1)); // They have to land.
    for (const int ring : { 1, 2, 3 }) {
        Mark(ring);
        WAIT(Seconds(1));
    }
}

void Game20Step2::Started()
{
    HOTFIX();
    Tell("Game20_2", Demonstrate());
}

Routine Game20Step2::Demonstrate()
{
    constexpr float moving = 1.5f;
    Mark(0);
    const Ref<Game20Ring> ring = Board().rings.at(1);
    // Mark(2) would also fade ring 3, which is the goal here, so only the border is switched on.
    ring->border->SetActive(true);
    const Ref<FingerTeaching> finger = Tutorial().finger;
    WAIT(Seconds(1));
    finger->PlayDown(PlaceOf(2));
    WAIT(Seconds(0.3f));
    ring->Lift(true);
    AudioManager::Instance()->PlayBeside("GameClick");
    MoveLocalTo(finger, Above(3), moving).With(Ease::InOutSine);
    // Only the ring is waited for: the finger has the same target, time and easing, and so arrives
    // with it.
    WAIT(MoveLocalTo(ring, Above(3), moving).With(Ease::InOutSine));
    ring->Lift(false);
    AudioManager::Instance()->PlayBeside("GameAddGrid");
    finger->object->SetActive(false);
    WAIT(Seconds(1));
}

void Game20Step4::Started()
{
    HOTFIX();
    Tell("Game20_3", ShowLast());
}

Routine Game20Step4::ShowLast()
{
    Mark(1);
    Tutorial().finger->PlayDown(PlaceOf(1));
    WAIT(Seconds(1));
}

// ---- Trying ----

void Game20Step3::Started()
{
    HOTFIX();
    Say("Game20_4");
    Tween::StopAll(*Tutorial().finger->object); // A tap may have ended the demonstration on its way.
    for (const Ref<Game20Ring>& ring : Board().rings) {
        // This comes before Arrange(), as a move still running would go on changing the ring's
        // place afterwards.
        Tween::StopAll(*ring->object);
        ring->Lift(false);
    }
    Mark(0);
    Board().Arrange(); // What the hand has carried goes home.
    Board().only = Board().rings.at(size_t(ring) - 1);
    Board().Interactable = true;
    Board().onTake.Set(this, [this] { Tutorial().finger->object->SetActive(false); });
    Board().onDrop.Set<&Game20Step3::OnDrop>(this);
    Lead();
}

void Game20Step3::Lead()
{
    constexpr int untilItIsHidden = -1;
    Tutorial().finger->PlayDrag(PlaceOf(ring), Above(ring + 1), untilItIsHidden);
}

void Game20Step3::OnDrop(int from, int to)
{
    HOTFIX(from, to);
    // The rules are asked last, so a drop with the wrong ring or onto the wrong one never reaches
    // them. With ring = 2, ring 2 must be on top where it comes from, and ring 3 on top where it
    // goes.
    const bool isDone = Board().Top(from) == Board().rings.at(size_t(ring) - 1)
        && Board().Top(to) == Board().rings.at(ring) && Board().rules.MoveRing(from, to);
    Board().Arrange();
    AudioManager::PlayCommon("GameAddGrid");
    if (!isDone)
        return Lead();
    Board().Interactable = false;
    // Ring 2 on ring 3 leaves { 1 }, {}, { 3, 2 }, so another step follows. Ring 1 on ring 2 then
    // completes the tower and ends the lesson.
    if (!Board().rules.AllRingsOnOneRod()) {
        Execute(1, [this] { Next(); });
        return;
    }
    AudioManager::PlayCommon("GameRight");
    Execute(Board().Cheer(to) + 0.5f, [this] { teaching->OpenSettle(); });
}
