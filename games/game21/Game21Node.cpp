/*
 * Runs the rounds of the kitchen game: it checks the table of rounds, picks a kitchen, loads it,
 * and answers its events with praise, comfort, points and spoken hints. The cooking itself goes on
 * in the map, which is at work while IsPlay is set, from RoundStart() until the scene is left or
 * the last dish is served. Help() runs after each change in the kitchen and chooses the hint from
 * the step the rules propose.
 */
#include "games/game21/Game21Node.h"
#include "widgets/Liangliang.h"

COMPONENT(Game21Node, SingleGameBase)

static void CheckRound(const Game21Round& round, const TableCheck&)
{
    WantBetween("mapSize", round.mapSize, 1, 6);
    WantBetween("foodCategory", round.foodCategory, 1, Game21Controller::foodCount);
    // The first entry is read without asking when menus are drawn.
    Want(!round.menuIngredients.empty(), "menuIngredients is empty");
    // A dish can't have more foods than are on offer, nor more than a pot holds: with 3 kinds the
    // limit is 3, with 6 it is 4.
    for (const int foods : round.menuIngredients)
        WantBetween("menuIngredients", foods, 1, std::min(round.foodCategory, Game21Controller::largestDish));
    WantBetween("cookingTime", round.cookingTime, 0, 30);
}
static const Table rounds { "Game21_*PassConfig", ColumnsOf<Game21Round>(), CheckEach<Game21Round, CheckRound> };

void Game21Node::InitGameDataAndPnl()
{
    HOTFIX();
    constexpr int inOneView = 3;
    // Up to 3 pots use the first kitchen, 4 to 6 the second.
    map = kitchens.at(Round().mapSize > inOneView ? 1 : 0);
    map->object->SetActive(true);
    map->onTakenOut.Add<&Game21Node::OnTakenOut>(this);
    map->onBurnt.Add<&Game21Node::OnBurnt>(this);
    map->onChanged.Add<&Game21Node::Help>(this);
    map->onSwitched.Add(this, [this](bool toPens) {
        liangliang->Say(toPens ? "忘了？再看看菜单" : "记住菜单，再去做菜");
        Help();
    });
    // The listeners are in place by now, and loading already raises onChanged. Help() stays silent
    // then, as IsPlay is not set yet.
    map->LoadGame(Round().mapSize, Round().foodCategory, Round().menuIngredients, float(Round().cookingTime));
}

void Game21Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    constexpr float comes = 0.5f;
    if (!isEnter) {
        map->IsPlay = false;
        // Leaving has no animation here, so the callback runs at once; on entering it waits for
        // half a second.
        return callback();
    }
    PlayBeside("GameEnterOrExit");
    map->AnimEnter();
    After(comes, std::move(callback));
}

void Game21Node::RoundStart()
{
    HOTFIX();
    // This has to come before Help(), which does nothing without it.
    map->IsPlay = true;
    if (map->HasTwoViews())
        Explain("Game21Views", "30021021070");
    Help();
}

Ref<Object> Game21Node::NextPiece()
{
    HOTFIX();
    return map->Next();
}

std::string Game21Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount));
}

// ---- Dishes ----

void Game21Node::OnTakenOut(Ref<Game21PenItem> pen, int menu)
{
    HOTFIX(pen, menu);
    if (menu == Game21Controller::none) { // Nobody asked for it. That costs only time.
        ShowWrong(pen->body->object);
        return Comfort();
    }
    ShowRight(pen->body->object);
    Praise();
    if (!map->HasTwoViews())
        liangliang->Say("看菜单，放菜");
    liangliang->Feel(Mood::Glad);
    LetFinish(Game21MapManager::serving);
    RightAction(1, -1);
    // Without IsPlay, Update() in the map lets no more time pass for the pots.
    map->IsPlay = Interactable; // After the last dish nothing burns any more.
}

void Game21Node::OnBurnt(Ref<Game21PenItem> pen)
{
    HOTFIX(pen);
    ShowWrong(pen->body->object);
    Comfort();
    // A burnt dish counts as a mistake, unlike one that nobody has asked for.
    WrongAction(1, -1);
}

// ---- Help ----

void Game21Node::TellOfPen(Game47PenStatu now)
{
    // The last branch is for a pot that has to be emptied because no menu wants its foods.
    if (now == Game47PenStatu::Done)
        Explain("Game21Done", "30021021050");
    else if (now == Game47PenStatu::Failed)
        Explain("Game21Burnt", "30021021090");
    else
        Explain("Game21Wrong", "30021021080");
}

// With a single pot each step is told when it comes for the first time, with two that they cook at the same time.
void Game21Node::Help()
{
    HOTFIX();
    using Step = Game21Controller::Step;
    if (!map->IsPlay)
        return;
    const Game21Controller::Step next = map->rules.Next();
    const auto isCooking = [](const Game21Controller::Pen& pen) { return pen.CurrentStatu == Game47PenStatu::Cooking; };
    // A missing food gets no hint here, and rounds with three or more pots get none of these.
    if (Round().mapSize == 1 && next.what == Step::Fire)
        Explain("Game21Fire", "30021021040");
    else if (Round().mapSize == 1 && next.what == Step::APen)
        TellOfPen(map->rules.pens[next.which].CurrentStatu);
    else if (Round().mapSize == 2 && std::ranges::any_of(map->rules.pens, isCooking))
        Explain("Game21Next", "30021021060");
}
