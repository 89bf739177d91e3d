#include "games/game31/Game31Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include <algorithm>

COMPONENT(Game31Teaching, Teaching)
COMPONENT(Game31Step, TeachingStep)

void Game31Teaching::AwakeImpl()
{
    HOTFIX();
    for (const Ref<Game31Card>& card : cards)
        card->Setup({ .CardName = card->CardName }, group);
}

void Game31Step::OnEnableImpl()
{
    HOTFIX();
    for (const Ref<Game31Card>& card : toTurnBack)
        card->Start(card->FlipToBack());
    SayThen(line, [this] { LetTap(); });
}

void Game31Step::LetTap()
{
    HOTFIX();
    continueTrigger->SetActive(false); // It lies above the cards.
    const Ref<Game31Teaching> tutorial = teaching->Find<Game31Teaching>();
    for (const Ref<Game31Card>& card : tutorial->cards) // Those of the last step lie in the dark.
        card->onTapped.Clear();
    const Ref<Object> shade = tutorial->shade;
    shade->SetActive(true);
    shade->SetIndex(-1);
    for (int i = 0; i < std::ssize(cards); ++i) {
        const Ref<Object> card = cards[i]->object;
        card->SetIndex(-1);
        cards[i]->onTapped.Set(this, [this, i] {
            if (!cards[i]->isOpen)
                StartRoutine(Turn(i));
        });
        hands.at(i)->SetWorldAt(card->ToWorld({ 0, -60, 0 }));
        hands[i]->SetActive(true);
    }
}

Routine Game31Step::Turn(int index)
{
    HOTFIX_ROUTINE(index);
    const Ref<AudioManager> audio = AudioManager::Instance();
    audio->PlayBeside("GameEnterOrExit");
    hands.at(index)->SetActive(false);
    WAIT(cards.at(index)->FlipToFore());
    if (!std::ranges::all_of(cards, [](const Ref<Game31Card>& card) { return card->isOpen; }))
        co_return;
    constexpr float seen = 0.5f, vanishing = 0.4f;
    WAIT(Seconds(seen));
    teaching->Find<Game31Teaching>()->shade->SetActive(false);
    if (isPair) {
        float signs = 0;
        for (const Ref<Game31Card>& card : cards)
            signs = ShowAnswer(Answer::Right, card->object);
        WAIT(Seconds(signs));
        for (const Ref<Game31Card>& card : cards)
            ScaleTo(card, 0, vanishing).With(Ease::In);
        WAIT(Seconds(vanishing + seen));
    }
    Continue();
}
