#include "games/game10/Game10Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"
#include <algorithm>

COMPONENT(Game10Teaching, BaseTeaching)
COMPONENT(Game10Step, BaseTeachingStep)
COMPONENT(Game10Step1, Game10Step)
COMPONENT(Game10Step2, Game10Step)
COMPONENT(Game10Step3, Game10Step)
COMPONENT(Game10Step4, Game10Step3)
COMPONENT(Game10Step5, Game10Step)

void Game10Teaching::Started()
{
    HOTFIX();
    board->Controller.items = { { .texture = 0, .rightPlace = 0, .place = 0 },
        { .texture = 1, .rightPlace = 2, .place = 2 } };
    board->Load(1);
    board->ShowItems();
    board->onMoved.Add<&Game10Teaching::OnMoved>(this);
    UiEventListener::Get(board->submitText)->onClick.Add(this, [this](Ref<Object>) { OnOKClick(); });
    BaseTeaching::Started();
}

// What is in a wrong place goes back at once.
void Game10Teaching::OnMoved()
{
    HOTFIX();
    for (size_t i = 0; i < board->items.size(); ++i) {
        const Game10Controller::Item& item = board->Controller.items[i];
        if (item.place == Game10Board::none || item.IsRight())
            continue;
        After(ShowAnswer(Answer::Wrong, board->items[i]->icon->object), [this] {
            board->DropIncorrect();
            OnMoved();
        });
        return;
    }
}

constexpr Vec3 below { 30, -30, 0 };

void Game10Teaching::ShowNext()
{
    HOTFIX();
    const Ref<Object> next = board->Next();
    if (isOver || hand->IsActive() || !next) // A sentence may end after the last tap.
        return;
    hand->SetWorldAt(next->WorldAt() + below);
    hand->SetActive(true);
}

// The hand goes after what is next, also while that still flies back into the tray.
void Game10Teaching::Update()
{
    HOTFIX();
    constexpr float perSecond = 6;
    if (const Ref<Object> next = hand->IsActive() ? board->Next() : nullptr)
        hand->SetWorldAt(Mix(hand->WorldAt(), next->WorldAt() + below, std::min(perSecond * Clock::step, 1.f)));
}

void Game10Teaching::OnOKClick()
{
    HOTFIX();
    constexpr float signs = 0.5f, dance = 1.5f;
    isOver = true;
    hand->SetActive(false);
    board->SetInteractable(false);
    board->ShowAnswers();
    AudioManager::PlayCommon("GameVoice_13"); // It begins with the chime.
    board->liangliang->Feel(Mood::Glad, signs + dance);
    After(signs, [this] { board->Dance(); });
    After(signs + dance, [this] { OpenSettle(); });
}

void Game10Step1::Started()
{
    HOTFIX();
    SayThen("Game10_1");
}

void Game10Step2::Started()
{
    HOTFIX();
    SayThen("Game10_2", [this] {
        constexpr float going = 0.6f, coming = 0.5f;
        Tutorial().board->HideItems();
        Execute(going, [this] {
            Tutorial().board->Deal();
            Execute(coming, [this] { Next(); });
        });
    });
}

void Game10Step3::Started()
{
    HOTFIX();
    Tutorial().board->SetInteractable(true);
    SayThen(voice, [this] { Tutorial().ShowNext(); });
}

void Game10Step3::Update()
{
    HOTFIX();
    BaseTeachingStep::Update();
    if (Tutorial().board->Controller.items[item].IsRight())
        Next();
}

void Game10Step5::Started()
{
    HOTFIX();
    SayThen("Game10_5", [this] { Tutorial().ShowNext(); });
}
