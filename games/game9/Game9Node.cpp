/*
 * Runs a round of catching. LoadRoundScene draws the task and lays empty ropes, RoundStart shows
 * the task large, and the cards start when it flies to its place. Taps come from the lane through
 * OnDown, which sorts them into right and wrong answers. Interactable is the gate: it is closed at
 * the start of a round and opened by ShowHints.
 */
#include "games/game9/Game9Node.h"
#include "framework/InputUtils.h"
#include "games/framework/GameCommonPnl.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Scene.h"
#include "widgets/SafeAreaMoveDown.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(Game9Node, SingleGameBase)

static void CheckRound(const Game9Round& round, const TableCheck&)
{
    // The ranges are inclusive. A type of 0 would leave all three parts open and make every card
    // right.
    WantBetween("rowCount", round.rowCount, 1, 10);
    WantBetween("correctType, a sum of 1, 2 and 4,", round.correctType, 1, 7);
}
static const Table rounds { "Game9_*PassConfig", ColumnsOf<Game9Round>(), CheckEach<Game9Round, CheckRound> };

void Game9Node::InitGameDataAndPnl()
{
    HOTFIX();
    SafeAreaMoveDown::MoveDownUI({ briefTeachParent, hint->object, lane->object }, 20);
    lane->onDown.Add<&Game9Node::OnDown>(this);
    UiEventListener::Get(hint->object)->onClick.Add(this, [this](Ref<Object>) { SayAdded(); });
}

void Game9Node::LoadRoundScene()
{
    HOTFIX();
    // Begin comes first: Lay reads the row count from the round, and the hint needs the model just
    // drawn.
    lane->controller.Begin(Round());
    lane->Lay();
    hint->Show(lane->controller.Wanted());
    hint->object->SetActive(false); // until the other one has arrived
    briefTeachParent->SetScale(1);
}

void Game9Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    // Nothing comes in here, so the callback runs at once. On the way out it waits 0.45 seconds,
    // as long as the lane needs to rush its cards off.
    if (isEnter)
        return callback();
    lane->Leave();
    After(Game9Lane::leaving, std::move(callback));
}

void Game9Node::RoundStart()
{
    HOTFIX();
    // Closed before the routine starts, so that no tap counts while the task is still shown large.
    Interactable = false;
    Start(ShowHints());
}

// What is looked for comes large, and flies to its place above the ropes. A tap sends it there at once.
Routine Game9Node::ShowHints()
{
    constexpr float away = 1200, coming = 0.25f, shown = 3, atLeast = 0.8f, flying = 0.6f;
    WAIT(WaitWhileRoundTipsExisting());
    const Ref<Game9Hint> opening = openingHint->object->Copy(object)->Find<Game9Hint>();
    opening->Show(lane->controller.Wanted());
    opening->object->SetActive(true);
    if (!IsSpeaking()) // At the beginning it comes with the game's sentence.
        SayAdded();
    WAIT(MoveTo(opening, opening->object->At(), coming).From(opening->object->At() + Vec2 { away, 0 }));
    // Before 0.8 seconds no tap can end the wait, and after 3 seconds it ends by itself.
    for (float seen = 0; seen < shown && !(seen > atLeast && InputUtils::HasLanded()); seen += Clock::step)
        WAIT(NextFrame());

    const Ref<Object> card = opening->card->object, place = hint->card->object;
    // The words vanish and the card flies alone. From here on taps count and cards come, while the
    // flight is still going on.
    opening->description->object->Parent()->SetActive(false);
    Interactable = true;
    lane->Run();
    hint->object->SetActive(true);
    ScaleTo(briefTeachParent, 0, flying);
    // The card is scaled within its parent, so the parent's scale is divided out: a place at 0.5
    // and an opening at 1.25 give 0.4. This runs beside the flight awaited next and takes equally
    // long.
    ScaleTo(card, place->WorldScale().x / opening->object->WorldScale().x, flying).With(Ease::InOut);
    WAIT(MoveWorldTo(card, place->WorldAt(), flying).With(Ease::InOut));
    // The copy goes after the flight has ended; sooner, the flying card would go with it.
    opening->object->Destroy();
    // Remembered before the hop, so that the card in the hint comes back to exactly where it was.
    const Vec2 at = place->At();
    Sequence(MoveTo(place, at + Vec2 { 0, 30 }, 0.12f).With(Ease::Out), MoveTo(place, at, 0.3f).With(Ease::Pop));
}

std::vector<std::string> Game9Node::Added()
{
    // The order is that of the sentence: { 3, 0, 5 } gives Game9Back_3, Game9White,
    // Game9Texture_5. White with no fixed shape takes Game9Whites instead.
    HOTFIX();
    const Game9Model& wanted = lane->controller.Wanted();
    std::vector<std::string> words;
    if (wanted.back != Game9Model::any)
        words.push_back(fmt::format("Game9Back_{}", wanted.back));
    if (wanted.fore != Game9Model::any)
        words.push_back(wanted.texture == Game9Model::any ? "Game9Whites" : "Game9White");
    if (wanted.texture != Game9Model::any)
        words.push_back(fmt::format("Game9Texture_{}", wanted.texture));
    return words;
}

std::string Game9Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount));
}

void Game9Node::LegacySetLayout()
{
    HOTFIX();
    const GameCommonPnl& panel = *gameRoot->gameCommonPnl;
    const bool isTimed = gameRoot->IsEnableFailure();
    const float below = isTimed ? 60 : 20;
    // The least of all four corners, so it holds however the object is turned.
    const auto lowest = [](const Object& object) {
        const std::array<Vec3, 4> corners = object.Corners();
        return std::ranges::min(corners, {}, &Vec3::y).y;
    };
    const Ref<Object> above = isTimed ? panel.CountdownTimerGo() : panel.ProgressBar(), shown = hint->object;
    // The hint is placed first, because the top of the lane is measured from its lower edge.
    shown->SetWorldAt({ shown->WorldAt().x, lowest(*above) - below - shown->Size().y / 2, 0 });
    constexpr float ground = 0.06f; // of the screen
    lane->object->SetAnchors({ 0, ground }, { 1, 1 });
    // The upper edge counts from the top anchor, half a canvas above the middle: with a height of
    // 1000, the hint's edge at 300 and 20 below it, 280 - 500 puts it at -220.
    lane->object->SetEdges({ 0, 0 }, { 0, lowest(*shown) - below - Scene::CanvasSize().y / 2 });
    // Comes last, as the ropes are spread over the area just set. A running lane starts anew with
    // fresh cards.
    lane->SetLayout();
}

void Game9Node::OnDown(Ref<Game9Card> card)
{
    HOTFIX(card);
    if (!Interactable)
        return;
    if (card->isAnswer)
        OnAnswerDown(card);
    else
        OnNonAnswerDown(card);
}

void Game9Node::OnAnswerDown(Ref<Game9Card> card)
{
    HOTFIX(card);
    if (card->isCaught) // It counts once.
        return;
    // Reverse marks the card as caught, and from then on the lane passes on no tap on it.
    ShowRight(card->object);
    card->Reverse();
    RightAction(1, -1);
}

void Game9Node::OnNonAnswerDown(Ref<Game9Card> card)
{
    HOTFIX(card);
    // The card itself is left unchanged, so it glides on and can be tapped wrongly again after its
    // rest.
    ShowWrong(card->object);
    WrongAction(1, -1);
}
