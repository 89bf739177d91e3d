/*
 * Checks how a Teaching leads its steps: their order, the taps that continue them, the waits that
 * end with them, and the path of the voices. The fixture builds a small tutorial from a template
 * on the page that Tutorials opens. Its steps are listed out of order, so a Teaching that just
 * followed the list would fail.
 */
#include "games/framework/SingleGameManager.h"
#include "games/teaching/TeachingStep.h"
#include "games/teaching/tests/Tutorials.h"
#include "net/protocol/messages.pb.h"

class Game35Teaching : public Teaching { };
class Lesson : public Teaching { };
// The tests rest on the class names: 2 must come before 10, which a comparison as text would turn
// round, and End comes after 10 but before 300.
class Game35Step2 : public TeachingStep { };
class Game35Step10 : public TeachingStep { };
class Game35Step300 : public TeachingStep { };
class Game35StepEnd : public TeachingStep { };
COMPONENT(Game35Teaching, Teaching)
COMPONENT(Lesson, Teaching)
COMPONENT(Game35Step2, TeachingStep)
COMPONENT(Game35Step10, TeachingStep)
COMPONENT(Game35Step300, TeachingStep)
COMPONENT(Game35StepEnd, TeachingStep)

struct Steps : Tutorials {
    std::string Shown() const
    {
        // The names are run together, so two steps on show at once give a text such as TwoTen and
        // fail the comparison.
        std::string names;
        for (const Ref<TeachingStep>& step : teaching->steps)
            if (step->object->IsShown())
                names += step->object->name;
        return names;
    }
    // Ten is listed twice; were both entries kept, Shown would give TenTen. Two alone starts
    // inactive, yet it must be the one shown first.
    Ref<Teaching> teaching = Make(R"(
Game35Teaching fill=0 Game35Teaching btnMenu=Menu steps=End,Ten,Late,Two,Ten
  End          fill=0 Game35StepEnd
  Ten          fill=0 Game35Step10 continueTrigger=Ten teachingHint=Ten/Hint
    + Picture
    Hint       TeachingHint clickToContinue=Ten/Hint/Tap
      Tap      active=no
        Word   Label text=Tap takesTaps=no
  Late         fill=0 Game35Step300
  Two          fill=0 active=no Game35Step2
  Menu         at=0,500 size=100,100 Picture
)")
                                 ->Find<Teaching>();
};

TEST_F(Steps, FollowEachOtherByNumberAndSettleAfterTheLast)
{
    SingleGameManager& manager = SingleGameManager::Instance();
    manager.gameId = 35;
    manager.gameMode = protocol::GAME_MODE_TASK;
    for (const char* name : { "Two", "Ten", "End", "Late" }) {
        EXPECT_EQ(Shown(), name);
        EXPECT_EQ(teaching->Current()->object->name, name);
        EXPECT_FALSE(NodeManager::GetNode("GameSettleNode"));
        teaching->Current()->Continue();
    }
    // The last step stays on show when the settlement opens.
    EXPECT_EQ(Shown(), "Late");
    EXPECT_TRUE(NodeManager::GetNode("GameSettleNode"));
    EXPECT_EQ(manager.settleData.gameId, 35);
    EXPECT_EQ(manager.settleData.starNum, 3);
    EXPECT_TRUE(manager.settleData.isTeaching);
    // The manager was set to the task mode above, but a tutorial settles as a free game.
    EXPECT_EQ(manager.settleData.gameMode, protocol::GAME_MODE_FREE);
}

TEST_F(Steps, TapsCountOnceTheStepAllowsThem)
{
    // Leaves Two, since Ten is the step with a trigger and a hint.
    teaching->Continue();
    const Ref<TeachingStep> step = teaching->Current();
    int told = 0;
    // Counts only if Ten is still shown, which proves that the event comes before the change of
    // steps.
    step->BeforeContinue.Add(&*step, [&] { told += Shown() == "Ten"; });
    Tap({});
    EXPECT_EQ(Shown(), "Ten");
    step->SetContinuable(true);
    EXPECT_TRUE(step->teachingHint->clickToContinue->IsShown());
    step->SetClickToContinueValue("Go on");
    EXPECT_EQ(step->ClickToContinueValue(), "Go on");
    Tap({}); // just when the step had begun: it was meant for the one before
    EXPECT_EQ(Shown(), "Ten");
    // Longer than the 0.5 seconds that Tutorial::HearsTapsFrom adds.
    Frames(0.6f);
    Tap({});
    EXPECT_EQ(Shown(), "End");
    EXPECT_EQ(told, 1);

    Tap({ 0, 500 });
    EXPECT_TRUE(NodeManager::GetNode("GameMenuNode"));
}

TEST_F(Steps, WaitsEndWithTheirStep)
{
    std::string told;
    // Due at 0.5 seconds, but its step ends at 0.2, and the wait with it.
    teaching->Current()->Execute(0.5f, [&] { told += "late "; });
    teaching->Current()->Execute(0.2f, [&] {
        told += "on ";
        teaching->Current()->Continue();
        // Current() is by now the next step, so this wait belongs to Ten and is not ended with
        // Two.
        teaching->Current()->Execute(0, [&] { told += "next "; });
    });
    Frames(1);
    EXPECT_EQ(told, "on next ");
    EXPECT_EQ(Shown(), "Ten");
}

TEST_F(Steps, VoicesLieWhereTheClassNameSays)
{
    EXPECT_EQ(teaching->AudioPath(), "Prefab/GameTeaching/Game35");
    EXPECT_EQ(Object::New("Lesson", nullptr)->Add<Lesson>()->AudioPath(), std::nullopt);
}
