/*
 * Shows the two houses of Game2Controller and lets the child send the card in the centre to the
 * house where its shape lives. The controller decides who lives where; its order within a house is
 * the order of the windows, and WindowOf turns a shape into its window. A tap reaches Operation,
 * which on a right answer lets the card fly and shows the next one at once; the answer counts on
 * landing. SwapNeighbours may exchange neighbours after a countdown. inTheAir and Interactable
 * keep the two apart: no swap starts while a card flies, and no tap counts during a swap.
 */
#include "games/game2/Game2Node.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Scene.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game2Node, SingleGameBase)

void Game2Node::InitGameDataAndPnl()
{
    HOTFIX();
    for (const Game2Side side : { Game2Side::Left, Game2Side::Right })
        for (const Ref<Object>& part : { houses[size_t(side)].house, houses[size_t(side)].arrow })
            UiEventListener::Get(part)->onClick.Set(
                this, [this, side](Ref<Object>) { Operation(side == Game2Side::Left); });
}

// ---- The board ----

constexpr float cell = 190; // a window, as it is drawn

void Game2Node::LoadRoundScene()
{
    HOTFIX();
    for (const Ref<Object>& one : members)
        if (one)
            one->Destroy();
    std::vector<int> sizes;
    for (const Game2SpriteArray& family : spriteArrays)
        sizes.push_back(int(family.sprites.size()));
    // The order matters from here on: BuildHouses counts windows by the new inhabitants, the
    // copies need those windows as parents, and FitMembers needs the sizes that the layout has
    // given them.
    controller.NewBoard(Round(), sizes);

    const std::vector<Sprite>& sprites = spriteArrays.at(controller.Family()).sprites;
    // There is a place for each shape of the family; it stays null for those who don't live here
    // in this round.
    members.assign(sprites.size(), nullptr);
    BuildHouses(Round().exchangeTimeRange.front() > 0);
    for (const Game2Side side : { Game2Side::Left, Game2Side::Right })
        for (const int shape : controller.LivingIn(side)) {
            Ref<Object>& one = members.at(shape);
            one = member->object->Copy(WindowOf(shape));
            one->Find<Picture>()->SetSprite(sprites[shape]);
            one->SetActive(true);
        }
    FitMembers();
    DrawCurtains();
}

void Game2Node::FitMembers()
{
    for (const Ref<Object>& one : members)
        if (one)
            one->SetScale(one->Parent()->Size().x / cell);
}

// Two windows side by side, or three smaller ones; a cottage has one row. Where neighbours swap, one of the houses may
// have somebody more.
void Game2Node::BuildHouses(bool areSwapping)
{
    // Five without swaps need 3 windows, which makes 2 rows of 2. Six with swaps need 4, since
    // Exchange can put 4 of them on the right; eight with swaps need 5, in 3 columns.
    const int living = int(controller.LivingIn(Game2Side::Left).size() + controller.LivingIn(Game2Side::Right).size());
    const int windows = std::min(living / 2 + (living % 2 || areSwapping), 6);
    constexpr float gap = 16, apart = 80, cottage = 448, house = 654, wall = 440;
    const int columns = windows > 4 ? 3 : 2, rows = (windows + columns - 1) / columns;
    // Two columns have windows of 190, three have (440 - 32) / 3 = 136; FitMembers then scales the
    // members to 136 / 190, about 0.72.
    const float side = columns == 2 ? cell : (wall - 2 * gap) / 3;
    for (const Game2House& one : houses) {
        one.house->SetSize({ one.house->Size().x, rows == 1 ? cottage : house });
        one.windows->cell = { side, side };
        one.windows->columns = columns;
        one.windows->spacing = { gap, columns == 2 ? gap : apart };
        const std::vector<Ref<Object>> all = one.windows->object->Children();
        for (int i = 0; i < std::ssize(all); ++i)
            all[i]->SetActive(i < rows * columns);
    }
    Layout::Now(object);
}

Ref<Object> Game2Node::WindowOf(int shape) const
{
    for (const Game2Side side : { Game2Side::Left, Game2Side::Right }) {
        const std::vector<int>& living = controller.LivingIn(side);
        const auto one = std::ranges::find(living, shape);
        if (one != living.end())
            return &houses[size_t(side)].windows->object->ChildAt(int(one - living.begin()));
    }
    return nullptr;
}

// Nobody is at home there.
void Game2Node::DrawCurtains()
{
    for (const Game2House& house : houses)
        for (const Ref<Object>& window : house.windows->object->Children())
            window->Child("Curtain")->SetActive(!window->Child(member->object->name));
}

// At the end all are at home, and glad.
void Game2Node::LightWindows()
{
    HOTFIX();
    constexpr float seconds = 0.25f, apart = 0.05f;
    float delay = 0;
    card->SetActive(false); // Nobody looks for a home any more.
    for (const Game2House& house : houses)
        for (const Ref<Object>& window : house.windows->object->Children()) {
            const Ref<Object> light = window->Child("Light"), one = window->Child(member->object->name);
            // Windows that are lit already are passed over, so both PlaySceneAnimation and a card
            // that lands later may call this.
            if (!one || light->IsActive())
                continue;
            light->SetActive(true);
            FadeTo(light, 1, seconds).From(0.f).After(delay);
            JumpForJoy(one, delay);
            delay += apart;
        }
}

// ---- A round comes and goes ----

void Game2Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    constexpr float seconds = 0.3f;
    PlayBeside("GameEnterOrExit");
    Stop(swapping);
    swapSign->SetActive(false);
    swapTime->SetText("");
    if (card)
        card->SetActive(false);
    // After the last round, or when the time is up, the houses stay where they are and light up
    // instead of sliding out.
    if (!isEnter && (IsLastRound() || IsTimeUp())) {
        LightWindows();
        After(seconds, std::move(callback));
        return;
    }
    float out = -Scene::CanvasSize().x;
    for (const Game2House& house : houses) {
        MoveTo(house.side, { isEnter ? 0 : out, 0 }, seconds).From(Vec2 { isEnter ? out : 0, 0 });
        out = -out;
    }
    After(seconds, std::move(callback));
}

void Game2Node::RoundStart()
{
    HOTFIX();
    ShowCentre();
    if (Round().exchangeTimeRange.front() >= 0)
        swapping = Start(SwapNeighbours(Round().exchangeTimeRange.front(), Round().exchangeReductionTime));
}

std::string Game2Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount));
}

Ref<Object> Game2Node::NextPiece()
{
    HOTFIX();
    return houses[size_t(controller.Home())].arrow;
}

// The first card that is at rest, or one more
void Game2Node::ShowCentre()
{
    HOTFIX();
    // Cards are used again: one that still flies is active and is left alone, one that has landed
    // is hidden and free. The flight has changed its place and size, so both are set anew below.
    const std::vector<Ref<Object>> all = cards->Children();
    const auto free = std::ranges::find_if(all, [](const Ref<Object>& one) { return !one->IsActive(); });
    card = free != all.end() ? *free : all.front()->Copy(cards);
    card->SetIndex(0); // Those that fly lie above it.
    card->SetAt({});
    card->Child("Icon")->Find<Picture>()->SetSprite(
        spriteArrays.at(controller.Family()).sprites.at(controller.Centre()));
    card->SetActive(true);
    ScaleTo(card, 1, 0.2f).From(0.7f).With(Ease::Pop);
    answer = int(controller.Home());
}

// ---- Answers ----

void Game2Node::Operation(bool isLeft)
{
    HOTFIX(isLeft);
    if (!Interactable)
        return;
    if (isLeft != (controller.Home() == Game2Side::Left)) {
        ShowWrong(card, [] {}); // No arrow counts until the card rests again.
        Comfort();
        WrongAction(1, -1);
        return;
    }
    // The shape is handed over before NewCentre replaces it. The card that flies is still active,
    // so ShowCentre takes another one.
    SendHome(card, controller.Centre());
    controller.NewCentre();
    ShowCentre();
}

// The next one can be sent while it flies. It counts when it is at home.
void Game2Node::SendHome(Ref<Object> sent, int shape)
{
    HOTFIX(sent, shape);
    constexpr float seconds = 0.35f;
    // It stays the right window for the whole flight, because SwapNeighbours waits until inTheAir
    // is 0.
    const Ref<Object> window = WindowOf(shape);
    ++inTheAir;
    LetFinish(seconds);
    AudioManager::Instance()->PlayBeside("GameClick");
    Together(MoveWorldTo(sent, window->WorldAt(), seconds), ScaleTo(sent, window->Size().x / sent->Size().x, seconds))
        .Then(this, [this, sent, window] {
            --inTheAir;
            sent->SetActive(false);
            ShowRight(window);
            Praise();
            RightAction(1, -1);
            if (gameRoot->curGameState != SingleGameStatu::GamePlaying && IsLastRound())
                LightWindows();
        });
}

// ---- Neighbours swap houses ----

constexpr float swaps = 0.5f; // seconds

// The sign between the houses counts down, each time from less.
Routine Game2Node::SwapNeighbours(int interval, int sooner)
{
    HOTFIX_ROUTINE(interval, sooner);
    const std::vector<int> range = Round().exchangeTimeRange;
    const int soonest = range.size() > 1 ? range[1] : interval;
    swapSign->SetActive(true);
    // With a range of 10 and 6 and 2 sooner, the countdowns begin at 10, 8, 6, 6 and so on.
    // Without a second number soonest equals interval, and the time stays the same. It is never
    // less than 1 second.
    for (int time = std::max(interval, 1);; time = time > soonest ? std::max(time - sooner, 1) : time) {
        for (int left = time; left > 0; --left) {
            swapTime->SetText(std::to_string(left));
            WAIT(Seconds(1));
        }
        WAIT(When([this] { return Interactable && inTheAir == 0; })); // Nobody comes home to an empty window.
        ExchangeElement();
        WAIT(Seconds(swaps));
    }
}

void Game2Node::ExchangeElement()
{
    HOTFIX();
    Interactable = false;
    InRound(swaps, [this] { Interactable = true; });
    LetFinish(swaps);
    PlayBeside("Flip");
    TurnTo(swapSign, -360, swaps).From(0.f);
    controller.Exchange();
    // The one in the centre is still the same, but may have moved to the other house, so the
    // answer is worked out again.
    answer = int(controller.Home());
    // Only those whose window has changed move. That can be somebody who stays in the house but
    // moves up, because a neighbour before them left and nobody took the place.
    for (int shape = 0; shape < std::ssize(members); ++shape) {
        const Ref<Object> one = members.at(shape), window = WindowOf(shape);
        if (!one || one->Parent() == window)
            continue;
        // The place inside the old window becomes the same place inside the new one. During the
        // move the member belongs to sky and to no window; each landing draws all curtains again,
        // so they are right after the last one.
        const Vec2 place = one->At();
        one->SetParent(sky, true);
        MoveWorldTo(one, window->ToWorld(Vec3(place)), swaps).With(Ease::InOut).Then(this, [this, one, window] {
            one->SetParent(window, true);
            DrawCurtains();
        });
    }
    if (!gameRoot->IsEnableFailure()) // after what 亮亮 says to the last answer
        InRound(std::max(float(answersUntil - Clock::now), 0.f), [this] { Explain("Game2Swap", "30021002040"); });
}
