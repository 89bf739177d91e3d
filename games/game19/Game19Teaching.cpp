/*
 * Teaches the game on the first map, with one switch and one train that stands in its gate.
 * Created sets up the board; steps 1 and 2 point at the train's home and at the switch while a
 * voice speaks, and go on by themselves. Step 3 waits for the child: a tap on the switch sends the
 * train, and its arrival ends the lesson.
 */
#include "games/game19/Game19Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "games/framework/SingleGameManager.h"

COMPONENT(Game19Teaching, BaseTeaching)
COMPONENT(Game19Step, BaseTeachingStep)
COMPONENT(Game19Step1, Game19Step)
COMPONENT(Game19Step2, Game19Step)
COMPONENT(Game19Step3, Game19Step)

void Game19Teaching::Created()
{
    const std::optional<Json> maps = SingleGameManager::GetGameJsonDataByGameId("Game19MapDateConfig", "19");
    board->LoadRound(maps.value()[0]);
    board->OpenGates();
    const auto first = [&](Game19Type type) { return board->controller.GetUse(type).front(); };
    switchCell = first(Game19Type::SWITCH);
    train = board->GenActor(first(Game19Type::STARTPOINT), board->controller.GetUse(Game19Type::TARGET).back());
}

void Game19Step::Point(Ref<Object> at)
{
    for (const Ref<Object>& sign : { border, hand })
        if (sign) {
            sign->SetWorldAt(at->WorldAt());
            sign->SetActive(true);
        }
}

// Its end leaves a moment to look there.
void Game19Step::TellOf(std::string_view voice, Ref<Object> at)
{
    constexpr float looking = 1;
    Init(true);
    // Say starts the voice and gives its length, so the next step begins a second after the last
    // word.
    Execute(Say(voice) + looking, [this] { Next(); });
    Point(at);
}

void Game19Step1::Started()
{
    HOTFIX();
    TellOf("Game19_1", Tutorial().board->Top(Tutorial().train->actor.home));
}

void Game19Step2::Started()
{
    HOTFIX();
    TellOf("Game19_2", Tutorial().board->Top(Tutorial().switchCell));
}

void Game19Step3::Started()
{
    HOTFIX();
    // The handlers are set only when the voice has ended, so no earlier tap sends the train.
    SayThen("Game19_3", [this] {
        trigger->SetActive(false); // It lies above the switch.
        Point(Tutorial().board->Top(Tutorial().switchCell));
        Tutorial().board->onSwitch.Set<&Game19Step3::SwicthClick>(this);
        Tutorial().board->onArrive.Set<&Game19Step3::OnArrive>(this);
    });
}

void Game19Step3::SwicthClick(int cell)
{
    HOTFIX(cell);
    constexpr float speed = 260;
    // Hidden, the switch can't be tapped again, which would turn the rail once more and call Move
    // for a train on its way.
    Tutorial().board->Top(cell)->SetActive(false); // It is right now.
    for (const Ref<Object>& sign : { border, hand })
        sign->SetActive(false);
    Tutorial().board->Move(Tutorial().train, speed);
}

void Game19Step3::OnArrive(Ref<Game19Train> train)
{
    HOTFIX(train);
    constexpr float greeting = 1;
    ShowAnswer(Answer::Right, Tutorial().board->Top(train->actor.cell));
    AudioManager::PlayCommon("trainenter");
    Execute(greeting, [this] { teaching->OpenSettle(); });
}
