/*
 * Runs a round in which stars are shown, hidden and looked for. LoadRoundScene deals the board,
 * and RoundStart fills the bubble and starts FlipBack, which shows the stars, hides them, turns
 * the board and only then sets Interactable. From then on OnTapped turns cards up and reports
 * right and wrong actions. PlaySceneAnimation ends a FlipBack that still runs, by way of
 * observing, before the board leaves.
 */
#include "games/game13/Game13Node.h"
#include "games/framework/GameMap.h"
#include "games/framework/MapFlip.h"
#include "stage/Tween.h"
#include "utils/LogUtils.h"
#include "widgets/Liangliang.h"
#include <fmt/format.h>

COMPONENT(Game13Node, SingleGameBase)

static void CheckRound(const Game13Round& round, const TableCheck& check)
{
    const GameMapModel size = GameMap::SizeIn(check, round.mapConfigId);
    // At least one star, as ShowSurplus divides by a width made from this count, and no more than
    // there are cards: 16 on a board of 4 by 4.
    WantBetween("targetCount", round.targetCount, 1, size.mapRow * size.mapColumn);
    WantBetween("observeTime", round.observeTime, 0.3, 30);
    Want(round.flipCount <= 10, "there are no more than 10 turns");
    // FlipBack makes as many turns as MapFlips returns, so the list has to be as long as flipCount
    // says. A negative count stands for none.
    Want(std::ssize(MapFlips(round.flipMode, round.flipCount, round.isRandom)) == std::max(round.flipCount, 0),
        "FlipMode lists the turns 1 to 4");
}
static const Table rounds { "Game13_*PassConfig", ColumnsOf<Game13Round>(), CheckEach<Game13Round, CheckRound> };

void Game13Node::InitGameDataAndPnl()
{
    HOTFIX();
    map->onTapped.Add<&Game13Node::OnTapped>(this);
}

void Game13Node::LoadRoundScene()
{
    HOTFIX();
    map->RefreshMapData(Round().mapConfigId, Round().targetCount);
    turntable->SetActive(Round().flipCount > 0);
}

void Game13Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    PlayBeside("GameEnterOrExit"); // The voice that praises goes on.
    if (!isEnter) {
        // Otherwise FlipBack could go on turning cards that are leaving, and set Interactable
        // again.
        Stop(observing); // The time may end at any moment.
        Start(Leave(std::move(callback)));
        return;
    }
    map->PlayEnterAnimation();
    // Called at once, while the cards may still be growing.
    callback();
}

Routine Game13Node::Leave(std::function<void()> callback)
{
    map->ShowRightGrid();
    if (!IsLastRound()) // At the end the stars stay to be seen.
        WAIT(map->PlayExitAnimation());
    callback();
}

void Game13Node::RoundStart()
{
    HOTFIX();
    ShowSurplus();
    observing = Start(FlipBack());
}

std::string Game13Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount));
}

// The stars are seen, hide again, and the board turns. Then the child may look for them.
Routine Game13Node::FlipBack()
{
    HOTFIX_ROUTINE();
    constexpr float untilItTurns = 1;
    Interactable = false;
    WAIT(WaitWhileRoundTipsExisting());
    // With twins on the board a friend alone does not tell which of two cards has the star. A
    // random round gets its own explanation in the loop below.
    if (map->HasTwins() && !Round().isRandom)
        Explain("Game13Twins", "30021013050");
    WAIT(WaitForSentence());
    map->FlipTargets(true);
    WAIT(Seconds(Round().observeTime));
    LogUtils::Log(fmt::format("page.game13DataModel.currentConfig.observeTime:  {}", Round().observeTime));
    map->FlipTargets(false);
    for (const MapFlipType turn : MapFlips(Round().flipMode, Round().flipCount, Round().isRandom)) {
        WAIT(Seconds(untilItTurns));
        // A round that is not random and has twins says nothing here, as it had its sentence
        // before the stars came.
        if (Round().isRandom)
            Explain("Game13Chance", "30021013060");
        else if (!map->HasTwins())
            Explain("Game13Turn", "30021013040");
        WAIT(FlipMap(map->object, turn)); // It stays so for the rounds to come.
    }
    WAIT(Seconds(0.3f));
    Interactable = true;
}

void Game13Node::OnTapped(Ref<Game13Item> card)
{
    HOTFIX(card);
    // The order matters: TurnUp already changes the card, so it may only run once taps count. A
    // card that is face up returns false and is not scored again.
    if (!Interactable || !card->TurnUp())
        return;
    if (!card->isTarget) {
        ShowWrong(card->object);
        return WrongAction(1, -1);
    }
    ShowRight(card->object);
    // Collect and the check below it need the count from before this star is reported. With 2 of 3
    // found, the star flies to place 2, and 2 + 1 == 3 plays the voice.
    Collect(card);
    if (gameModel->curRoundRightCount + 1 == Round().targetCount)
        PlayTempSound("GameVoice_09"); // It begins with the chime.
    RightAction(1, -1);
}

// ---- How many are still missing ----

void Game13Node::ShowSurplus()
{
    HOTFIX();
    constexpr float edges = 110, each = 92, widest = 6 * each; // Of more each is smaller.
    const Ref<Object> row = surplus.front()->Parent();
    // Places are only added, as copies of the first, which therefore has to be there from the
    // start. Those that a later round does not need are hidden below.
    while (std::ssize(surplus) < Round().targetCount)
        surplus.push_back(surplus.front()->Copy(row));
    // Up to six places keep their size: 5 want 460, so the scale is 1 and the bubble 570 wide. 8
    // want 736 but get 552, so the row shrinks to 0.75 and the bubble is 662 wide.
    const float wanted = each * float(Round().targetCount), width = std::min(wanted, widest);
    liangliang->OpenBubble(edges + width);
    row->SetScale(width / wanted);
    row->SetActive(true);
    for (int i = 0; i < std::ssize(surplus); ++i) {
        surplus[i]->SetActive(i < Round().targetCount);
        surplus[i]->ChildAt(0).SetActive(i < gameModel->curRoundRightCount);
    }
}

// The star flies to its place in the bubble.
void Game13Node::Collect(Ref<Game13Item> card)
{
    constexpr float seconds = 0.6f;
    if (gameModel->curRoundRightCount >= std::ssize(surplus))
        return; // More than have a place there
    if (!surplus.front()->IsShown())
        ShowSurplus();
    Object& star = surplus.at(gameModel->curRoundRightCount)->ChildAt(0);
    star.SetActive(true);
    // Set over the card first, so that the move to {} brings it from there to its place while it
    // shrinks from double size.
    star.SetWorldAt(card->object->WorldAt());
    MoveTo(&star, {}, seconds).With(Ease::InOut);
    ScaleTo(&star, 1, seconds).From(2.f);
    LetFinish(seconds);
}
