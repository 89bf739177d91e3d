#include "games/fireflies/FirefliesGame.h"
#include "stage/Random.h"
#include "stage/Sound.h"
#include "stage/Tween.h"

COMPONENT(FirefliesGame, Component)

void FirefliesGame::Started()
{
    for (int i = 0; i < std::ssize(fireflies); ++i)
        fireflies[i]->Find<Button>()->onClick.Add(this, [this, i] { OnTapped(i); });
    again->onClick.Add(this, [this] { StopAll(), Start(Play()); });
    back->onClick.Add(this, [this] { object->Destroy(); });
    Start(Play());
}

Routine FirefliesGame::Play()
{
    mistakes = 0;
    result->SetActive(false);
    std::vector<int> order { 0, 1, 2, 3, 4 };
    for (const int count : rounds) {
        for (const Ref<Firefly>& firefly : fireflies)
            firefly->FallAsleep();
        Say("看一看", "firefly_look");
        std::ranges::shuffle(order, Random());
        WAIT(Seconds(1));
        for (int i = 0; i < count; ++i) {
            WAIT(Seconds(0.6f));
            fireflies[order[i]]->WakeUp();
            WAIT(Seconds(0.6f));
            fireflies[order[i]]->FallAsleep();
        }
        Say("点一点", "firefly_tap");
        board = FireflyBoard({ order.begin(), order.begin() + count }); // From here on taps count.
        WAIT(When([this] { return board.IsFinished(); }));
        WAIT(Seconds(0.5f));
        PlaySound("firefly_chorus");
        WAIT(Seconds(1));
    }

    for (const Ref<Object>& star : stars)
        star->SetActive(false);
    result->SetActive(true);
    for (int i = 0; i < (mistakes == 0 ? 3 : mistakes <= 2 ? 2 : 1); ++i) {
        stars[i]->SetActive(true);
        WAIT(ScaleTo(stars[i], 1, 0.4f).From(2.2f).With(Ease::In));
        PlaySound("firefly_chime", { .pitch = 1 + 0.25f * float(i) }); // C, E, G
    }
}

void FirefliesGame::Say(std::string_view words, std::string_view voice) // Small children cannot read.
{
    task->SetText(words);
    PlaySound(voice, { .kind = SoundKind::Voice });
}

void FirefliesGame::OnTapped(int firefly)
{
    const TapResult result = board.Tap(firefly);
    if (result == TapResult::Right)
        fireflies[firefly]->WakeUp();
    if (result != TapResult::Wrong)
        return;
    ++mistakes;
    fireflies[firefly]->ShakeHead();
}
