#include "games/game8/Game8Teaching.h"
#include "framework/AudioManager.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game8Teaching, BaseTeaching)
COMPONENT(Game8Step, BaseTeachingStep)
COMPONENT(Game8Step1, Game8Step)
COMPONENT(Game8Step2, Game8Step)
COMPONENT(Game8Step3, Game8Step)
COMPONENT(Game8Step4, Game8Step)
COMPONENT(Game8Step5, Game8Step)

void Game8Step::Created()
{
    std::vector<Game8Controller::Line> pipes(10);
    for (const int tile : pipe3)
        pipes[3].push_back(tile - 1);
    for (const int tile : pipe9)
        pipes[9].push_back(tile - 1);
    rules.Place(3, 3, pipes);
    if (isOtherDrawn)
        rules.Lines = pipes;
    rules.Lines[taught].clear();
    board->GenerateObjects(rules);
}

void Game8Step::RingEnds()
{
    Layout::Now(board->object);
    for (const int end : { Way().front(), Way().back() }) {
        const Ref<Object> ring = board->tiles[end]->teachingBorder;
        const Vec2 size = ring->Area().Size();
        ring->SetParent(board->starContainer, true); // The pipes of other tiles would lie on it.
        ring->SetAreaSize(size);
        ring->SetActive(true);
    }
}

void Game8Step::Draw(int count)
{
    rules.Lines[taught].assign(Way().begin(), Way().begin() + count);
    board->Show(rules);
    if (count < std::ssize(Way()))
        return;
    AudioManager::Instance()->PlayBeside("Shining"); // The voice goes on.
    board->Sparkle(Way());
}

// ---- The hand shows it ----

void Game8Step::Demonstrate(std::string_view voice)
{
    HOTFIX(voice);
    RingEnds();
    Init(true);
    Say(voice);
    Start(LeadFinger());
    UiEventListener::Get(fullScreenClickEventReceiver)->onClick.Set(this, [this](Ref<Object>) {
        if (Clickable)
            Next();
    });
}

Routine Game8Step::LeadFinger()
{
    constexpr float pause = 1, perTile = 0.8f, below = 100;
    const auto place = [this](int tile) { return board->tiles[tile]->object->WorldAt(); };
    WAIT(Seconds(pause));
    finger->SetActive(true);
    while (true) {
        finger->SetWorldAt(place(Way().front()) - Vec3 { 0, below, 0 });
        for (int i = 0; i < std::ssize(Way()); ++i) {
            WAIT(MoveWorldTo(finger, place(Way()[i]), perTile));
            Draw(i + 1);
        }
        WAIT(Seconds(pause));
        Clickable = true;
        Draw(0);
    }
}

// ---- The child does it ----

void Game8Step::Trace(std::function<void()> then)
{
    RingEnds();
    finished = std::move(then);
    entered.assign(Way().size(), false);
    board->finger->onDown.Add<&Game8Step::OnDown>(this);
    board->finger->onEnter.Add<&Game8Step::OnEnter>(this);
    board->finger->SetOpen(true);
}

void Game8Step::OnDown(int tile)
{
    HOTFIX(tile);
    PreviousTile = tile;
    if (tile == Way().front())
        Reach(0);
}

void Game8Step::OnEnter(int tile)
{
    HOTFIX(tile);
    const auto at = std::ranges::find(Way(), tile);
    if (at != Way().end() && at != Way().begin() && at[-1] != PreviousTile)
        return;
    PreviousTile = tile;
    if (at != Way().end())
        Reach(int(at - Way().begin()));
}

void Game8Step::Reach(int place)
{
    if (entered.at(place))
        return;
    entered[place] = true;
    const int drawn = int(std::ranges::find(entered, false) - entered.begin());
    Draw(drawn);
    if (drawn < std::ssize(Way()))
        return;
    board->finger->SetOpen(false);
    finished();
}

// The next tile on its way
Ref<Object> Game8Step::NextPiece()
{
    HOTFIX();
    const auto next = std::ranges::find(entered, false);
    return next == entered.end() ? nullptr : board->tiles[Way()[size_t(next - entered.begin())]]->object;
}

std::vector<Vec3> Game8Step::NextWay()
{
    HOTFIX();
    std::vector<Vec3> way;
    const size_t next = size_t(std::ranges::find(entered, false) - entered.begin());
    for (size_t i = std::max<size_t>(next, 1) - 1; next < entered.size() && i < entered.size(); ++i)
        way.push_back(board->tiles[Way()[i]]->object->WorldAt());
    return way;
}

void Game8Step1::Started()
{
    HOTFIX();
    Demonstrate("Game8_1");
}

void Game8Step2::Started()
{
    HOTFIX();
    Init(false);
    Say("Game8_4");
    Trace([this] { Execute(3, [this] { Next(); }); });
}

void Game8Step3::Started()
{
    HOTFIX();
    RingEnds();
    Draw(int(Way().size()));
    Init(true);
    Execute(Say("Game8_2"), [this] { Next(); });
}

void Game8Step4::Started()
{
    HOTFIX();
    Demonstrate("Game8_3");
}

void Game8Step5::Started()
{
    HOTFIX();
    Init(false);
    Say("Game8_4");
    Trace([this] {
        Execute(0.5f, [this] {
            AudioManager::PlayCommon("GameRight");
            correct->SetActive(true);
            Execute(1, [this] { teaching->OpenSettle(); });
        });
    });
}
