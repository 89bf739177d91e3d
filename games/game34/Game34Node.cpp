/*
 * Runs a round: a poem is heard, then its sentences come in groups whose missing characters are
 * caught from falling leaves. LoadRoundScene has to open the poem before RoundStart starts Play,
 * which waits for Learn and repeats PlayGroup until the last group. The controller decides what is
 * missing, and the scroll and the list of leaves are built from it and kept in step. A press goes
 * through OnPress to OnLeafDown, whose Fill is what lets DropLeaves end. Interactable shuts out
 * presses between these phases.
 */
#include "games/game34/Game34Node.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Clock.h"
#include "stage/Tween.h"
#include "utils/Linq.h"
#include "widgets/Liangliang.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game34Node, SingleGameBase)

static void CheckRound(const Game34Round& round, const TableCheck& check)
{
    check.Row("Game34PoetryLibrary", round.poemGroup);
    WantBetween("downSpeed", round.downSpeed, 0.5, 30);
    WantBetween("spaceCount", round.spaceCount, 1, 20);
    // At least 1, because DropLeaves divides by it.
    WantBetween("leavesAtOnce", round.leavesAtOnce, 1, 10);
}
static const Table rounds { "Game34_*PassConfig", ColumnsOf<Game34Round>(), CheckEach<Game34Round, CheckRound> };

void Game34Node::InitGameDataAndPnl()
{
    HOTFIX();
    controller = Game34Controller(RowsOf<Game34Poem>(GetJsonData("Game34PoetryLibrary").value()));
    UiEventListener::Get(learningPanelPlayAudioButton)->onClick.Add(this, [this](Ref<Object>) {
        Hush();
        // The old reading is stopped before its handle is overwritten, or two would run and only
        // the newer could be stopped.
        Stop(reading);
        reading = Start(Read());
    });
    UiEventListener::Get(learningPanelStartGameButton)->onClick.Add(this, [this](Ref<Object>) { HasReady = true; });
    Touch::On(leavesContainers)->onPress.Add<&Game34Node::OnPress>(this);
}

void Game34Node::LoadRoundScene()
{
    HOTFIX();
    controller.Open(Round().poemGroup);
    // Each gap brings one RightAction: OnLeafDown gives it for all but the last of a group, Play
    // for that one. So the target is the number of gaps in the whole poem.
    gameModel->gameConfig.roundConfig->curRoundTargetCount = controller.GapsOf(Round().spaceCount);
    sentences += int(controller.sentences.size());
    scroll->ShowPoem(controller);
}

void Game34Node::RoundStart()
{
    HOTFIX();
    Start(Play());
}

std::string Game34Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(sentences));
}

Routine Game34Node::Play()
{
    HOTFIX_ROUTINE();
    WAIT(Learn());
    for (bool isLast = false; !isLast;) {
        WAIT(PlayGroup());
        // Asked before RightAction, which may open another poem in the same controller and change
        // the answer.
        isLast = controller.IsLastGroup();
        RightAction(1, -1); // for the group's last gap. The next poem may begin in here.
    }
}

// ---- The poem is heard ----

Routine Game34Node::Learn()
{
    HOTFIX_ROUTINE();
    PauseTimer();
    HasReady = false;
    Interactable = false;
    liangliang->object->SetActive(false);
    ShowReader({ -240, -362 });
    WAIT(WaitForSentence());
    WAIT(WaitWhileRoundTipsExisting());
    learningPanel->SetActive(true); // Its buttons wait for their turn.
    for (const Ref<Object>& button : { learningPanelPlayAudioButton, learningPanelStartGameButton })
        ScaleTo(button, 1, 0.36f).From(0.f).With(Ease::Pop);
    reading = Start(Read());
    WAIT(When([this] { return HasReady; }));

    // A reading that ran to its end has set this to true. PlayGroup allows presses again when the
    // leaves hang.
    Interactable = false;
    Stop(reading);
    AudioManager::Instance()->ClearAllTempAudio();
    learningPanel->SetActive(false);
    reader->SetActive(false);
    liangliang->object->SetActive(true);
    ContinueTimer();
}

// Nobody is shown how to go on meanwhile, but who knows the poem may begin.
Routine Game34Node::Read()
{
    HOTFIX_ROUTINE();
    // Kept for the end, so that Interactable is given back only if it was taken.
    const bool isLearning = learningPanel->IsActive(); // Else the child goes on catching leaves.
    if (isLearning)
        Interactable = false;
    Game34Reading times;
    for (const Game34Reading& one : RowsOf<Game34Reading>(GetJsonData("Game34Audio").value_or(Json {})))
        if (one.RoundId == Round().roundId)
            times = one;
    WAIT(scroll->ReadPoem(times));
    if (isLearning)
        Interactable = true;
}

void Game34Node::ShowReader(Vec2 at)
{
    reader->SetAt(at);
    reader->SetActive(true);
    ScaleTo(reader, 1, 0.4f).From(0.8f).With(Ease::Pop);
}

Ref<Object> Game34Node::NextPiece()
{
    HOTFIX();
    return learningPanel->IsActive() ? learningPanelStartGameButton : nullptr;
}

// One voice at a time. What the child has completed is heard out; the whole poem can be heard again.
void Game34Node::SaySentence()
{
    HOTFIX();
    // With an end and no gap left the group is taken as completed, and its reading by PlayGroup is
    // not disturbed.
    if (controller.end && !controller.EmptyLeft())
        return;
    if (reading.IsRunning()) {
        Stop(reading);
        AudioManager::Instance()->ClearAllTempAudio();
        // Read was stopped before its own last step, so presses are allowed here in its place.
        Interactable = true;
    }
    SingleGameBase::SaySentence();
}

// ---- Its gaps are filled ----

Routine Game34Node::PlayGroup()
{
    HOTFIX_ROUTINE();
    constexpr float flight = 0.6f, below = 1000;
    controller.NextGroup(Round().spaceCount);
    scroll->ShowGroup(controller);
    PlayBeside("GameEnterOrExit");
    const Vec2 place = scroll->object->At();
    scroll->object->SetAt(place - Vec2 { 0, below });
    WAIT(MoveTo(scroll, place, flight).With(Ease::Pop));

    HangLeaves();
    Interactable = true;
    WAIT(DropLeaves());

    if (controller.IsLastGroup())
        KeepWin();
    Interactable = false;
    PauseTimer();
    // A caught leaf flies for 0.5 s and its character grows for 0.4 s, which makes the 0.9 s
    // waited here.
    constexpr float pale = 0.4f, seconds = 0.9f;
    for (const Ref<Game34Leaf>& leaf : leaves)
        leaf->Falling = false;
    FadeTo(leavesContainers, pale, seconds);
    WAIT(Seconds(seconds)); // The last leaf is still on its way.
    liangliang->object->SetActive(false);
    ShowReader({ 0, -470 });
    Stop(reading); // One voice at a time
    WAIT(scroll->ReadGroup(controller.first, controller.end));
    reader->SetActive(false);
    liangliang->object->SetActive(true);
    UIUtils::DestroyChildren(leavesContainers);
    leaves.clear();
    ContinueTimer();
    Interactable = true;
}

void Game34Node::HangLeaves()
{
    HOTFIX();
    FadeTo(leavesContainers, 1, 0);
    for (const std::string& character : controller.leaves) {
        const Ref<Game34Leaf> leaf = leafTemplate->Copy(leavesContainers)->Find<Game34Leaf>();
        leaf->object->SetActive(true);
        leaf->Hang({}, character, Round().cycleCount);
        leaves.push_back(leaf);
    }
    TellAnswers();
}

Routine Game34Node::DropLeaves()
{
    HOTFIX_ROUTINE();
    constexpr float swings = 1.6f; // Between the scroll and 亮亮 a leaf can be read.
    // With 3 seconds for a swing and 4 leaves at once, 1.6 * 3 / 4 lets one fall every 1.2 s.
    const double apart = double(swings * Round().downSpeed / float(Round().leavesAtOnce));
    for (double next = 0; controller.EmptyLeft() > 0;) {
        const bool isNoneThere =
            std::ranges::none_of(leaves, [](const Ref<Game34Leaf>& leaf) { return leaf->Falling; });
        // A failed DropNext leaves next as it is, so it is tried again in the next frame.
        if ((isNoneThere || Clock::now >= next) && DropNext())
            next = Clock::now + apart;
        WAIT(NextFrame());
    }
}

// None covers another one on its way. Who has fallen waits behind the scroll until it is its turn again.
bool Game34Node::DropNext()
{
    HOTFIX();
    const auto next = std::ranges::find_if(leaves, [](const Ref<Game34Leaf>& leaf) { return !leaf->Falling; });
    if (next == leaves.end())
        return false;
    constexpr float across = 160, widest = 400, apart = 130;
    std::vector<Game34Leaf::Way> ways;
    // x runs over seven columns from -390 to 390. With 160 to the side and a limit of 400, the way
    // to the right is open from -390 to 130 and the one to the left from -130 to 390: ten ways,
    // before those that meet a falling leaf are left out.
    for (float x = -widest + 10; x <= widest; x += apart)
        for (const bool toTheRight : { false, true }) {
            const Game34Leaf::Way way { { x, 0 }, toTheRight, Round().downSpeed };
            if (std::abs(x + (toTheRight ? across : -across)) <= widest
                && std::ranges::none_of(
                    leaves, [&](const Ref<Game34Leaf>& leaf) { return leaf->Falling && leaf->Meets(way); }))
                ways.push_back(way);
        }
    if (ways.empty())
        return false;
    (*next)->Fall(Linq::Random(ways));
    // An answer that is missed comes again soon.
    const auto turn = (*next)->isAnswer && leaves.end() - next > Round().leavesAtOnce + 1
        ? next + Round().leavesAtOnce + 1
        : leaves.end();
    // Puts the leaf just before turn and keeps the order of the others. With leavesAtOnce 4 an
    // answer at index 0 of 8 goes to index 4, behind four others; a wrong leaf, or an answer with
    // too few behind it, goes to the end.
    std::rotate(next, next + 1, turn);
    return true;
}

void Game34Node::TellAnswers()
{
    // Asked again after each Fill, because the gaps that remain decide which leaves DropNext
    // brings back early.
    for (const Ref<Game34Leaf>& leaf : leaves)
        leaf->isAnswer = controller.Find(leaf->value->text) >= 0;
}

// The nearest leaf
void Game34Node::OnPress(const TouchEvent& touch)
{
    // least means nothing until a first leaf is found, hence the test of nearest. No distance is
    // too large.
    Ref<Game34Leaf> nearest;
    float least = 0;
    for (const Ref<Game34Leaf>& leaf : leaves)
        if (leaf->Falling)
            if (const float far = leaf->object->OnPlane(touch.at).Length(); !nearest || far < least) {
                nearest = leaf;
                least = far;
            }
    if (nearest)
        OnLeafDown(nearest);
}

void Game34Node::OnLeafDown(Ref<Game34Leaf> leaf)
{
    HOTFIX(leaf);
    if (!Interactable || leaf->isWithered)
        return;
    const int gap = controller.Find(leaf->value->text);
    if (gap < 0) {
        constexpr float withered = 0.5f;
        ShowWrong(leaf->body);
        leaf->Wither(true);
        leaf->After(withered, [leaf] { leaf->Wither(false); });
        return WrongAction(1, -1);
    }
    controller.Fill(gap);
    leaf->Falling = false;
    std::erase(leaves, leaf);
    TellAnswers();
    PlayTempSound("GameRight");
    liangliang->Feel(Mood::Glad);
    constexpr float flight = 0.5f;
    // ShowGroup made one character for each of the controller's, in the same order, so a gap is an
    // index into both.
    const Ref<Game34Character> home = scroll->characters.at(gap);
    // Taken out of leavesContainers, which PlayGroup makes pale and empties.
    leaf->object->SetParent(flying, true);
    MoveWorldTo(leaf, home->object->WorldAt(), flight).With(Ease::InOut);
    ScaleTo(leaf, 0.6f, flight).Then(this, [leaf, home] {
        leaf->object->Destroy();
        home->Appear();
    });
    if (controller.EmptyLeft() > 0) // The last one counts when the poem has been read.
        RightAction(1, -1);
}
