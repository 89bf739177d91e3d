/*
 * Moves cards along the ropes and feeds in a new column whenever the last one has gone far enough.
 * Steady gliding in Update and the quick start and end in Rush both go through Move, so their
 * distances add up. Cards that have left are kept and used again for later columns. Lay measures
 * everything from the controller's round and the lane's area, so the round must be set and the
 * area settled before Lay or Run.
 */
#include "games/game9/Game9Lane.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game9Lane, Component)

constexpr float wheels = 13; // The middle of a card's wheels lies so far above it.
constexpr float space = 20;  // between cards

void Game9Lane::Lay()
{
    HOTFIX();
    isRunning = false;
    for (const Ref<Game9Card>& card : std::exchange(cards, {}))
        card->object->Destroy();
    const int rows = std::max(controller.Round().rowCount, 1);
    // The height is shared evenly among the rows, and a card with its wheels is shrunk to leave
    // the space free, but never grows beyond largest.
    pitch = object->Area().Height() / float(rows);
    scale = std::min((pitch - space) / (cardTemplate->object->Size().y + wheels), largest);
    // Ropes are copied from the last one, so the scene has to provide at least one. Surplus ropes
    // are hidden below and serve again in a round with more rows.
    while (int(ropes.size()) < rows)
        ropes.push_back(ropes.back()->Copy(ropes.back()->Parent()));
    for (int i = 0; i < int(ropes.size()); ++i) {
        ropes[i]->SetActive(i < rows);
        ropes[i]->SetAt({ 0, -pitch * float(i) });
    }
}

void Game9Lane::Run()
{
    HOTFIX();
    Lay(); // Below a notch there is less room than at first.
    isRunning = true;
    // Already a full spacing, so the first Move brings a column at once.
    since = cardTemplate->object->Size().x * scale + space;
    Rush(object->Area().Width() * 0.8f, 1);
}

void Game9Lane::SetLayout()
{
    HOTFIX();
    isRunning ? Run() : Lay();
}

void Game9Lane::Leave()
{
    HOTFIX();
    isRunning = false;
    Rush(object->Area().Width() * 1.5f, leaving);
}

void Game9Lane::Rush(float distance, float seconds)
{
    // The animation gives the whole way so far, Move wants the part since the last call: 0, 30, 50
    // become 0, 30, 20. The ease depends on isRunning, which Run and Leave therefore set
    // beforehand.
    Animate(this, 0.f, distance, seconds, [this, was = 0.f](float is) mutable {
        Move(is - std::exchange(was, is));
    }).With(isRunning ? Ease::Out : Ease::In);
}

void Game9Lane::Update()
{
    HOTFIX();
    Move(controller.Round().Speed() * Clock::step);
}

void Game9Lane::Move(float distance)
{
    const float width = cardTemplate->object->Size().x * scale, end = object->Area().Width() + width;
    for (const Ref<Game9Card>& card : cards) {
        card->object->SetAt(card->object->At() + Vec2 { distance, 0 });
        // Once past the end a card stays out of use until AddColumn takes it again.
        card->isInUse = card->isInUse && card->object->At().x < end;
        card->object->SetActive(card->isInUse);
    }
    if (!isRunning)
        return;
    since += distance;
    if (since < width + space)
        return;
    // The rest is kept, so gaps stay exact. With width 80 and space 20, going from 95 by 12 gives
    // 107: 7 remains, the new column stands at -33, and the one before is at 67, just 100 ahead.
    since -= width + space;
    AddColumn(since - width / 2);
}

void Game9Lane::AddColumn(float x)
{
    HOTFIX(x);
    const auto isWanted = [](const Ref<Game9Card>& card) { return card->isInUse && card->isAnswer && !card->isCaught; };
    const bool isCalm = std::ranges::none_of(cards, isWanted); // Nobody waits long for something to catch.
    for (const Game9Controller::Card& next : controller.Column(isCalm)) {
        const Ref<Game9Card> card = FreeCard();
        card->Show(next.model);
        card->isAnswer = next.isAnswer;
        // Must be set before the next FreeCard, which would otherwise hand out this same card for
        // another row. Show has reset isCaught, but not these three.
        card->isInUse = true;
        card->restsUntil = 0;
        card->object->SetAt({ x, -pitch * float(next.row) - wheels * scale });
        card->object->SetScale(scale);
        card->object->SetActive(true);
    }
}

Ref<Game9Card> Game9Lane::FreeCard()
{
    const auto free = std::ranges::find_if(cards, [](const Ref<Game9Card>& card) { return !card->isInUse; });
    if (free != cards.end())
        return *free;
    const Ref<Game9Card> made = cardTemplate->object->Copy(object)->Find<Game9Card>();
    // Added once, when the card is made; it stays with the card through all later uses.
    UiEventListener::Get(made->object)->onDown.Add(this, [this, made](Ref<Object>) {
        constexpr float judging = 0.5f;
        if (made->isCaught || Clock::now < made->restsUntil)
            return;
        // Right or wrong, a card tapped at second 10 takes no other tap before 10.5.
        made->restsUntil = Clock::now + judging;
        onDown(made);
    });
    return cards.emplace_back(made);
}
