#include "games/game35/Game35Teaching.h"
#include "framework/AudioManager.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game35Teaching, BaseTeaching)
COMPONENT(Game35DrawStep, BaseTeachingStep)
COMPONENT(Game35ButtonStep, BaseTeachingStep)

void Game35Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    constexpr int small = 1;
    board->takesNextOnly = true; // Each step speaks of one.
    board->Load({ { .idiom = "三顾茅庐" }, { .idiom = "夸大其词" } }, small,
        { { { { { 4, 0 }, { 4, 1 }, { 4, 2 }, { 4, 3 } } } }, { { { { 3, 2 }, { 2, 2 }, { 1, 2 }, { 0, 2 } } } } });
    board->Start(board->Show());
}

void Game35DrawStep::Started()
{
    HOTFIX();
    Game35Board& board = *static_cast<Game35Teaching&>(*teaching).board;
    board.finger->SetOpen(true);
    demonstrating = StartRoutine(Demonstrate());
    SayThen(voice, [this] { trigger->SetActive(false); }); // It lies over the board.
    board.onFound.Set(this, [this](int) {
        StopRoutine(demonstrating);
        finger->SetActive(false);
        AudioManager::Instance()->PlayBeside("GameRight");
    });
    board.onFallen.Set(this, [this] { Next(); });
}

Routine Game35DrawStep::Demonstrate()
{
    constexpr float rest = 1, slides = 0.5f;
    Game35Board& board = *static_cast<Game35Teaching&>(*teaching).board;
    while (true) {
        WAIT(Seconds(rest));
        const std::vector<Ref<Object>> way = board.Next();
        std::vector<Ref<Object>> drawn;
        finger->SetWorldAt(way.front()->WorldAt());
        for (const Ref<Object>& character : way) {
            finger->SetActive(!board.finger->IsDown());
            WAIT(MoveWorldTo(finger, character->WorldAt(), slides));
            drawn.push_back(character);
            if (!board.finger->IsDown())
                board.Mark(drawn);
        }
        WAIT(Seconds(rest));
        finger->SetActive(false);
        if (!board.finger->IsDown())
            board.Mark({});
    }
}

void Game35ButtonStep::Started()
{
    HOTFIX();
    const auto goOn = Tutorial::Once([this] {
        if (isLast)
            teaching->OpenSettle();
        else
            Next();
    });
    Say(voice);
    for (const Ref<Object>& one : { button, trigger })
        UiEventListener::Get(one, "ButtonClick")
            ->onClick.Set(this, [goOn, from = Tutorial::HearsTapsFrom()](Ref<Object>) {
                if (Clock::now >= from)
                    goOn();
            });
}
