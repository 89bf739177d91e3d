/*
 * Teaches the game in four steps: three that speak, and one in which the child catches cards on a
 * lane. Created lays out sample cards and remembers the wanted one, which the fourth step copies
 * as something to tap. That tap replaces the samples with a running lane, and three right catches
 * end the lesson.
 */
#include "games/game9/Game9Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game9Teaching, BaseTeaching)
COMPONENT(Game9Step1, BaseTeachingStep)
COMPONENT(Game9Step2, BaseTeachingStep)
COMPONENT(Game9Step3, BaseTeachingStep)
COMPONENT(Game9Step4, BaseTeachingStep)

constexpr Game9Model wantedModel { 1, 1, 2 }; // red, with a yellow square
// The wanted model has to be among these, once: Created finds it by comparing, and the last step
// uses the card found there without a check.
constexpr Game9Model models[] = { { 0, 2, 3 }, wantedModel, { 2, 2, 4 }, { 4, 1, 2 }, { 2, 5, 4 }, { 1, 5, 4 },
    { 3, 1, 5 }, { 4, 4, 1 }, { 5, 5, 0 } };

void Game9Teaching::Created()
{
    for (const Game9Model& model : models) {
        const Ref<Game9Card> card = cardTemplate->object->Copy(cardContainer)->Find<Game9Card>();
        card->object->SetActive(true);
        card->Show(model);
        if (model == wantedModel)
            wanted = card;
    }
    hint->Show(wantedModel);
}

void Game9Step1::Started()
{
    HOTFIX();
    SayThen("Game9_1");
}

void Game9Step2::Started()
{
    HOTFIX();
    SayThen("Game9_2");
}

void Game9Step3::Started()
{
    HOTFIX();
    SayThen("Game9_3");
}

void Game9Step4::Started()
{
    HOTFIX();
    const Ref<Object> wanted = static_cast<Game9Teaching&>(*teaching).wanted->object;
    place->SetWorldAt(wanted->WorldAt());
    const Ref<Object> card = wanted->Copy(place);
    card->SetIndex(0);
    // Placed again after the copying, since the copy hangs on another parent than the original.
    card->SetWorldAt(wanted->WorldAt());
    UiEventListener::Get(card)->onClick.Set(this, [this](Ref<Object>) { Begin(); });
    // Nothing follows the sentence by itself; the tap on the copied card leads on, even while it
    // is still being spoken.
    SayThen("Game9_4", [] {});
}

void Game9Step4::Begin()
{
    HOTFIX();
    for (const Ref<Sound>& sound : soundSources)
        if (sound)
            sound->Stop();
    AudioManager::PlayCommon("GameClick");
    static_cast<Game9Teaching&>(*teaching).cardContainer->SetActive(false);
    intro->SetActive(false);
    lane->object->SetActive(true);
    // The wanted model is given, so correctType and the counts of colours and shapes play no part.
    // Of 216 cards one is right, yet each card is drawn as right with a chance of 0.7.
    lane->controller.Begin({ .rowCount = 3,
                               .minCardCountAllowedPerColumn = 2,
                               .oneMoreCardProbabilityPerColumn = 0.5f,
                               .correctProbability = 0.7f },
        wantedModel);
    lane->onDown.Add<&Game9Step4::OnDown>(this);
    lane->Run();
}

Ref<Object> Game9Step4::NextPiece()
{
    HOTFIX();
    // Looks for a right card that can be tapped now. New cards start beyond the left edge, so
    // their position is turned into the lane's own coordinates and checked against its area;
    // without a match there is no piece.
    for (const Ref<Game9Card>& card : lane->object->FindAllBelow<Game9Card>())
        if (card->isAnswer && !card->isCaught
            && lane->object->Area().Contains(lane->object->ToOwn(card->object->WorldAt()).Flat()))
            return card->object;
    return nullptr;
}

void Game9Step4::OnDown(Ref<Game9Card> card)
{
    HOTFIX(card);
    constexpr int enough = 3;
    // After the third catch the lane still needs 0.45 seconds to empty. Taps in that time must not
    // count, or the end would be set off twice.
    if (caught == enough)
        return;
    ShowAnswer(card->isAnswer ? Answer::Right : Answer::Wrong, card->object);
    if (!card->isAnswer)
        return;
    card->Reverse();
    if (++caught < enough)
        return;
    lane->Leave();
    Execute(Game9Lane::leaving, [this] { teaching->OpenSettle(); });
}
