/*
 * Runs the pond: builds the pads of a round, lets animals come up at intervals and answers taps.
 * The number of a pad ties screen and rules together, as pads[number] shows what the controller
 * keeps under that number. RoundStart begins the routine that brings animals up, and
 * PlaySceneAnimation stops it. The controller decides each time, and the node then shows the
 * result.
 */
#include "games/game3/Game3Node.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameRootNode.h"
#include "utils/Linq.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game3Node, SingleGameBase)

// ---- The pond ----

void Game3Node::LoadRoundScene()
{
    HOTFIX();
    controller.NewRound(Round());
    UIUtils::DestroyChildren(stage->object);
    pads.clear();
    // Lets ComeOut work once more, for this round.
    areOut = false;
    SetLayOut();
    for (int number = 0; number < Round().rowCount * Round().columnCount; ++number)
        AddPad(number);
}

void Game3Node::SetLayOut()
{
    HOTFIX();
    constexpr Vec2 most { 920, 1150 }, shore { 80, 90 };
    const Vec2 count { float(Round().columnCount), float(Round().rowCount) };
    // The largest whole cell that fits both ways: 4 columns and 6 rows allow 230 and 191.67, so it
    // is 191 and the stage 764 by 1146.
    const float cell = std::floor(std::min(most.x / count.x, most.y / count.y));
    stage->cell = { cell, cell };
    stage->columns = Round().columnCount;
    stage->object->SetSize(count * cell);
    pond->SetSize(count * cell + shore);
}

void Game3Node::AddPad(int number)
{
    HOTFIX(number);
    const Ref<Object> made = pad->object->Copy(stage->object);
    made->SetActive(true);
    UiEventListener::Get(made)->onClick.Set(this, [this, number](Ref<Object>) { OnClick(number); });
    pads.push_back(made->Find<Game3Item>());
    // Without this the controller would hold the pad taken for the rest of the round, and after a
    // few animals nobody could come up.
    pads.back()->onGone.Set(this, [this, number] { controller.OnTimeOver(number); });
}

// ---- A round comes and goes ----

void Game3Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    constexpr float seconds = 0.3f;
    // Has to stop before ComeOut, or the routine could put a new animal in the place of one that
    // has just come up.
    Stop(_routine);
    if (isEnter)
        return callback();
    ComeOut();
    // Leave(0) replaces the 10 seconds given by ComeOut. The shrinking takes 0.2 of the 0.3
    // seconds before the callback. After the last round the animals stay.
    if (!IsLastRound())
        for (const Ref<Game3Item>& one : pads)
            one->Leave(0);
    After(seconds, std::move(callback));
}

// At the end all come up at once, awake, and look at the child.
void Game3Node::ComeOut()
{
    HOTFIX();
    constexpr float untilTheEnd = 10;
    // The last right answer may have called this already; a second call must not make them all pop
    // up again.
    if (std::exchange(areOut, true))
        return;
    for (const Ref<Game3Item>& one : pads)
        one->Come(Linq::Random(definedSingleClickTextures), untilTheEnd);
}

void Game3Node::RoundStart()
{
    HOTFIX();
    _routine = Start(TryMakeNewItem());
}

std::string Game3Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount));
}

Routine Game3Node::TryMakeNewItem()
{
    HOTFIX_ROUTINE();
    while (Interactable) { // The last answer ends it.
        // When no pad can be given, the routine just tries again after the next interval.
        if (const int number = controller.TryMakeNewItem(); number != Game3Controller::none)
            MakeNewItem(number);
        WAIT(Seconds(Round().refreshInterval));
    }
}

void Game3Node::MakeNewItem(int number)
{
    HOTFIX(number);
    // The controller has chosen the type by now; look and time both have to follow it, or a
    // sleeper could look like one to tap.
    const Game3ItemType type = controller.TypeOf(number);
    const std::vector<Sprite>& looks = type == Game3ItemType::NonClick ? definedNonClickTextures
        : type == Game3ItemType::SingleClick                           ? definedSingleClickTextures
                                                                       : definedDoubleClickTextures;
    pads.at(number)->Come(Linq::Random(looks), controller.StayTime(number));
    PlayBeside("GameDelete");
    if (gameRoot->IsEnableFailure()) // No time for explanations
        return;
    if (type == Game3ItemType::DoubleClick)
        Explain("Game3Pair", "30021003040");
    if (type == Game3ItemType::NonClick)
        Explain("Game3Sleeper", "30021003050");
}

// ---- Answers ----

void Game3Node::OnClick(int number)
{
    HOTFIX(number);
    if (!Interactable)
        return;
    const Ref<Game3Item> tapped = pads.at(number);
    const Game3Controller::Tap tap = controller.OnClick(number);
    if (tap == Game3Controller::Tap::Ignored)
        return;
    constexpr float watched = 0.5f;
    if (tap == Game3Controller::Tap::Wrong) {
        tapped->Wake();
        // Replaces the long stay by half a second. The controller keeps the pad taken until
        // onGone, so nobody else comes up under the sign.
        tapped->Leave(watched);
        ShowWrong(tapped->seat);
        WrongAction(1, -1);
        return;
    }
    tapped->Splash();
    // The first of two taps gives a splash and nothing more: the stay runs on and isn't made
    // longer.
    if (tap == Game3Controller::Tap::First)
        return;
    tapped->Leave(watched);
    ShowRight(tapped->seat);
    RightAction(1, -1);
    // Asked after RightAction, since that answer may have ended the game. Then all come up right
    // away instead of waiting for PlaySceneAnimation.
    if (gameRoot->curGameState != SingleGameStatu::GamePlaying)
        ComeOut();
}
