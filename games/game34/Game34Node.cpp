#include "games/game34/Game34Node.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Clock.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game34Node, SingleGameBase)

static const Table rounds { "Game34_*PassConfig", ColumnsOf<Game34Round>() };

void Game34Node::InitGameDataAndPnl()
{
    HOTFIX();
    controller = Game34Controller(RowsOf<Game34Poem>(GetJsonData("Game34PoetryLibrary").value()));
    UiEventListener::Get(learningPanelPlayAudioButton)->onClick.Add(this, [this](Ref<Object>) {
        Stop(reading);
        reading = Start(scroll->ReadPoem());
    });
    UiEventListener::Get(learningPanelStartGameButton)->onClick.Add(this, [this](Ref<Object>) { HasReady = true; });
    Touch::On(leavesContainers)->onPress.Add<&Game34Node::OnPress>(this);
}

void Game34Node::LoadRoundScene()
{
    HOTFIX();
    controller.Open(Round().poemGroup);
    gameModel->gameConfig.roundConfig->curRoundTargetCount = Round().spaceCount * int(controller.sentences.size());
    sentences += int(controller.sentences.size());
    scroll->ShowPoem(controller.poem);
}

Routine Game34Node::Play()
{
    HOTFIX_ROUTINE();
    WAIT(Learn());
    while (!controller.IsLastGroup())
        WAIT(PlayGroup());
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
    learningPanel->SetActive(true);
    WAIT(WaitForSentence());
    Interactable = true;
    reading = Start(scroll->ReadPoem());
    WAIT(When([this] { return HasReady; }));

    Interactable = false;
    Stop(reading);
    AudioManager::Instance()->ClearAllTempAudio();
    learningPanel->SetActive(false);
    reader->SetActive(false);
    liangliang->object->SetActive(true);
    ContinueTimer();
}

void Game34Node::ShowReader(Vec2 at)
{
    reader->SetAt(at);
    reader->SetActive(true);
    ScaleTo(reader, 1, 0.4f).From(0.8f).With(Ease::Pop);
}

Ref<Object> Game34Node::NextPiece() { return learningPanel->IsActive() ? learningPanelStartGameButton : nullptr; }

// ---- Its gaps are filled ----

Routine Game34Node::PlayGroup()
{
    HOTFIX_ROUTINE();
    constexpr float flight = 0.6f, apart = 1.7f, below = 1000;
    controller.NextGroup(Round().spaceCount);
    scroll->ShowGroup(controller);
    PlayBeside("GameEnterOrExit");
    const Vec2 place = scroll->object->At();
    scroll->object->SetAt(place - Vec2 { 0, below });
    WAIT(MoveTo(scroll, place, flight).With(Ease::Pop));

    HangLeaves();
    Interactable = true;
    for (size_t i = 0; i < leaves.size() && controller.EmptyLeft() > 0; ++i) {
        leaves[i]->Falling = true;
        const double next = Clock::now + double(apart);
        WAIT(When([&] { return Clock::now >= next || controller.EmptyLeft() == 0; }));
    }
    WAIT(When([this] { return controller.EmptyLeft() == 0; }));

    Interactable = false;
    PauseTimer();
    constexpr float pale = 0.4f, seconds = 0.9f;
    FadeTo(leavesContainers, pale, seconds);
    WAIT(Seconds(seconds)); // The last leaf is still on its way.
    liangliang->object->SetActive(false);
    ShowReader({ 0, -470 });
    WAIT(scroll->ReadGroup(controller.first, controller.end));
    reader->SetActive(false);
    liangliang->object->SetActive(true);
    UIUtils::DestroyChildren(leavesContainers);
    ContinueTimer();
    Interactable = true;
    RightAction(1, -1); // the group's last one
}

void Game34Node::HangLeaves()
{
    HOTFIX();
    UIUtils::DestroyChildren(leavesContainers);
    FadeTo(leavesContainers, 1, 0);
    leaves.clear();
    constexpr float strip = 840, smaller = 0.84f;
    constexpr size_t fewLeaves = 8;
    const size_t count = controller.leaves.size();
    for (size_t i = 0; i < count; ++i) {
        const Ref<Game34Leaf> leaf = leafTemplate->Copy(leavesContainers)->Find<Game34Leaf>();
        leaf->object->SetActive(true);
        leaf->object->SetScale(count > fewLeaves ? smaller : 1);
        const size_t column = i * (count > fewLeaves ? 5 : 3) % count; // Who falls beside it came much earlier.
        leaf->Hang({ strip * ((float(column) + 0.5f) / float(count) - 0.5f), 0 }, controller.leaves[i],
            Round().downSpeed, Round().cycleCount);
        leaves.push_back(leaf);
    }
    TellAnswers();
}

void Game34Node::TellAnswers()
{
    for (const Ref<Game34Leaf>& leaf : leaves)
        if (leaf)
            leaf->isAnswer = controller.Find(leaf->value->text) >= 0;
}

// The nearest leaf: they fall over each other.
void Game34Node::OnPress(const TouchEvent& touch)
{
    Ref<Game34Leaf> nearest;
    float least = 0;
    for (const Ref<Game34Leaf>& leaf : leaves)
        if (leaf && leaf->Falling)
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
    if (!Interactable)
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
    TellAnswers();
    PlayTempSound("GameRight");
    liangliang->Feel(Mood::Glad);
    constexpr float flight = 0.5f;
    const Ref<Game34Character> home = scroll->characters.at(gap);
    leaf->object->SetParent(flying, true);
    MoveWorldTo(leaf, home->object->WorldAt(), flight).With(Ease::InOut);
    ScaleTo(leaf, 0.6f, flight).Then(this, [leaf, home] {
        leaf->object->Destroy();
        home->Appear();
    });
    if (controller.EmptyLeft() > 0) // The last one counts when the poem has been read.
        RightAction(1, -1);
}
