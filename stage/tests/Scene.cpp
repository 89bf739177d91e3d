/*
 * Checks the scene's frame cycle: callbacks, events, timers, routines, copying, placement and the
 * reading of fields from text. Probe appends a letter to one shared string in each callback, so a
 * whole order of calls can be compared at once; the fixture clears that string before each of its
 * tests and ends the run afterwards. Frames advances time by sixtieths of a second, so timed steps
 * can be counted: 0.1 seconds are six frames.
 */
#include "stage/Scene.h"
#include "stage/Touch.h"
#include "stage/Tween.h"
#include <gtest/gtest.h>

enum class Mood { Calm, Merry };
CHOICES(Mood, Calm, Merry)

struct Bead {
    FIELDS(size, friendOf)
    float size = 1;
    Ref<Object> friendOf;
};

// Writes down what it is told, and can be asked to misbehave.
class Probe : public Component {
public:
    FIELDS(mood, count, beads, target, seconds)
    static inline std::string told;
    std::function<void()> onUpdate;

    void Created() override { told += "c"; }
    void Enabled() override { told += "e"; }
    void Started() override { told += "s"; }
    void Update() override
    {
        told += "u";
        if (onUpdate)
            onUpdate();
    }
    void Disabled() override { told += "d"; }
    void Ended() override { told += "x"; }

    Routine Count(int to)
    {
        for (int i = 0; i < to; ++i) {
            ++count;
            WAIT(NextFrame());
        }
    }
    Routine CountTwice(int to)
    {
        WAIT(Count(to));
        WAIT(Seconds(0.1f));
        WAIT(Count(to));
        told += "!";
    }
    Routine Fail()
    {
        WAIT(NextFrame());
        throw std::runtime_error("on purpose");
    }
    // An exception of the inner routine comes out at the WAIT that waits for it, so an ordinary
    // try around that line catches it.
    Routine CatchFailure()
    {
        try {
            WAIT(Fail());
        } catch (const std::runtime_error&) {
            told += "caught";
        }
    }
    Routine WaitFor(Ref<Probe> other)
    {
        WAIT(other->Count(1000));
        told += "after";
    }

    Mood mood = Mood::Calm;
    int count = 0;
    std::vector<Bead> beads;
    Ref<Object> target;
    float seconds = 0;
};
COMPONENT(Probe, Component)

struct SceneTest : testing::Test {
    SceneTest() { Probe::told.clear(); }
    ~SceneTest() { Scene::EndRun(); }
    static void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            Scene::Frame(1 / 60.0);
    }
    Ref<Object> object = Object::New("Object", Scene::Root());
};

TEST_F(SceneTest, CallbacksComeInOrder)
{
    object->SetActive(false);
    const Ref<Probe> probe = object->Add<Probe>();
    // Created waits for the object to become active, so nothing has been recorded yet.
    EXPECT_EQ(Probe::told, "");
    object->SetActive(true);
    EXPECT_EQ(Probe::told, "ce");
    Frames(2);
    EXPECT_EQ(Probe::told, "cesuu");
    probe->SetOn(false);
    object->SetActive(false);
    object->SetActive(true);
    probe->SetOn(true);
    // Switching the object in between adds no letters because the probe is off; the last d and e
    // come from SetOn alone.
    EXPECT_EQ(Probe::told, "cesuude");
    // Destroy disables at once and clears the Ref, while Ended comes with the next frame.
    object->Destroy();
    EXPECT_EQ(Probe::told, "cesuuded");
    EXPECT_FALSE(probe);
    EXPECT_THROW(probe->count++, std::logic_error);
    Frames(1);
    EXPECT_EQ(Probe::told, "cesuudedx");
}

TEST_F(SceneTest, AFrameSurvivesWhatItsCallbacksDo)
{
    std::vector<Ref<Probe>> probes;
    for (int i = 0; i < 4; ++i)
        probes.push_back(Object::New("Probe", object)->Add<Probe>());
    // The function lives in the very probe it destroys and still goes on to make Late, so the
    // probe must outlast its own call.
    probes[0]->onUpdate = [&] { // itself, one before it has been called, and a new one
        probes[1]->object->Destroy();
        probes[0]->object->Destroy();
        Object::New("Late", object)->Add<Probe>();
    };
    probes[2]->target = probes[1]->object;
    probes[2]->onUpdate = [&] { probes[2]->target->SetIndex(0); }; // uses one that is gone
    Frames(1);
    EXPECT_EQ(LogLines().back().second, "Object is gone: target of " + NameOf(*probes[2]));
    EXPECT_EQ(object->ChildCount(), 3);
    probes[2]->onUpdate = nullptr;
    Probe::told.clear();
    Frames(1);
    // Left are the third and fourth probes and Late. No s appears because Late was already started
    // in the frame that made it.
    EXPECT_EQ(Probe::told, "uuu");
}

TEST_F(SceneTest, AnEventFreesWhatItsHandlersHoldAsSoonAsTheyGo)
{
    Event<> event;
    const auto held = std::make_shared<int>();
    // Each handler holds a copy of held, so a use count of 1 means that no handler is left.
    const auto add = [&](Thing* owner) { event.Add(owner, [held] {}); };
    const Ref<Probe> probe = object->Add<Probe>();
    add(probe.Get());
    event.RemoveAll(probe.Get());
    EXPECT_EQ(held.use_count(), 1);
    add(probe.Get());
    event.Clear();
    EXPECT_EQ(held.use_count(), 1);
    add(probe.Get());
    probe->Destroy();
    event.Add(object.Get(), [&] { event.Clear(); }); // the next screen's
    EXPECT_EQ(held.use_count(), 1);
    event();
    EXPECT_TRUE(event.IsEmpty());
}

TEST_F(SceneTest, ItRestsUntilSomebodyHasSomethingToDo)
{
    EXPECT_EQ(Scene::Rests(), Component::untilWoken);
    const Ref<Touch> idler = Touch::On(object);
    Frames(1);
    bool isDone = false;
    idler->After(5, [&] { isDone = true; });
    idler->AfterReal(30, [] {});
    // The nearer of the two timers counts. At scale 0 the game timer cannot come due, which leaves
    // the real one at 30.
    EXPECT_NEAR(Scene::Rests(), 5, 0.01);
    Clock::scale = 0;
    EXPECT_NEAR(Scene::Rests(), 30, 0.01);
    Clock::scale = 1;
    Scene::Sleep(Scene::Rests());
    EXPECT_FALSE(isDone);
    Frames(1);
    EXPECT_TRUE(isDone);

    const Ref<Probe> probe = object->Add<Probe>(); // It wants each frame.
    Frames(1);
    EXPECT_EQ(Scene::Rests(), 0);
    probe->SetOn(false);
    EXPECT_NEAR(Scene::Rests(), 25, 0.1);
}

TEST_F(SceneTest, RoutinesKeepTheirTime)
{
    const Ref<Probe> probe = object->Add<Probe>();
    const RoutineRef routine = probe->Start(probe->CountTwice(3));
    EXPECT_EQ(probe->count, 1); // the first stretch runs inside the call
    Frames(2);
    EXPECT_EQ(probe->count, 3);
    // One frame lets the first Count find its end, six pass the 0.1 seconds, and the second Count
    // raises the count to 4 in the last of them.
    Frames(1 + 6);
    EXPECT_EQ(probe->count, 4);
    EXPECT_TRUE(routine.IsRunning());
    Frames(3);
    EXPECT_FALSE(routine.IsRunning());
    // The probe adds a u in each frame as well, so ending in "!" shows that routines go on after
    // Update.
    EXPECT_TRUE(Probe::told.ends_with("!"));

    Clock::scale = 0; // paused: game time stands still, real time does not
    int game = 0, real = 0;
    probe->After(0.05f, [&] { ++game; });
    probe->AfterReal(0.05f, [&] { ++real; });
    Frames(10);
    EXPECT_EQ(game, 0);
    EXPECT_EQ(real, 1);
}

TEST_F(SceneTest, WhatIsHeldStandsStillAndGoesOn)
{
    const Ref<Object> below = Object::New("Below", object), beside = Object::New("Beside", Scene::Root());
    const Ref<Probe> probe = below->Add<Probe>();
    int held = 0, free = 0;
    probe->After(0.1f, [&] { ++held; });
    beside->Add<Probe>()->After(0.1f, [&] { ++free; });
    MoveTo(below, { 100, 0 }, 0.1f);
    // Three of the timer's six frames pass before the hold, which reaches below through its
    // parent; two more after it leave the last still to come.
    Frames(3);
    const Vec2 at = below->At();
    Scene::Hold(object);
    Frames(60);
    EXPECT_EQ(held, 0);
    EXPECT_EQ(free, 1);
    EXPECT_EQ(below->At(), at);
    Scene::Hold(nullptr);
    Frames(2); // What was left of its time is still left.
    EXPECT_EQ(held, 0);
    Frames(3);
    EXPECT_EQ(held, 1);
    EXPECT_EQ(below->At(), Vec2(100, 0));
}

TEST_F(SceneTest, RoutinesEndWithTheirObjects)
{
    const Ref<Probe> probe = object->Add<Probe>();
    const Ref<Probe> other = Object::New("Other", Scene::Root())->Add<Probe>();

    probe->Start(probe->Count(1000));
    probe->SetOn(false); // switching off only the component ends nothing
    Frames(3);
    // One count inside Start and three from the frames, although the component is off.
    EXPECT_EQ(probe->count, 4);
    object->SetActive(false);
    object->SetActive(true);
    Frames(3);
    EXPECT_EQ(probe->count, 4);

    probe->Start(probe->WaitFor(other)); // a part ends with its own object, and what waits for it goes on
    Frames(3);
    other->object->Destroy();
    Frames(2);
    EXPECT_TRUE(Probe::told.find("after") != std::string::npos) << Probe::told;

    probe->Start(probe->CatchFailure());
    Frames(2);
    EXPECT_TRUE(Probe::told.ends_with("caught")) << Probe::told;
}

TEST_F(SceneTest, CopiesPointIntoThemselves)
{
    const Ref<Object> outside = Object::New("Outside", Scene::Root()), child = Object::New("Child", object);
    const Ref<Probe> probe = object->Add<Probe>();
    probe->beads = { { 2, child }, { 3, outside } };
    probe->target = object;
    probe->mood = Mood::Merry;
    child->SetActive(false);

    const Ref<Probe> copy = object->Copy(Scene::Root())->Find<Probe>();
    EXPECT_EQ(copy->object->name, "Object");
    // References to things within the copied tree lead to their copies; outside was not copied, so
    // the reference to it stays as it was.
    EXPECT_EQ(copy->target, Ref<Object>(copy->object));
    EXPECT_EQ(copy->beads[0].friendOf, copy->object->Child("Child"));
    EXPECT_EQ(copy->beads[1].friendOf, outside);
    EXPECT_EQ(copy->mood, Mood::Merry);
    EXPECT_FALSE(copy->object->Child("Child")->IsActive());
}

TEST_F(SceneTest, PlacesComeOutRight)
{
    object->SetAnchors({ 0, 0 }, { 1, 0 }); // a bar at the lower edge, 40 from each side and 200 high
    object->SetPivot({ 0.5f, 0 });
    object->SetEdges({ 40, 0 }, { -40, 200 });
    // The root is 1080 by 1920 with its origin in the middle: 1080 less 40 on either side is 1000,
    // and the lower edge lies at -960.
    EXPECT_EQ(object->Area().Size(), (Vec2 { 1000, 200 }));
    EXPECT_EQ(object->WorldAt(), (Vec3 { 0, -960 }));

    const Ref<Object> child = Object::New("Child", object);
    child->SetAnchors({ 0, 1 }, { 0, 1 });
    child->SetAt({ 100, -50 });
    // The bar's upper left corner is at -500,-760, and 100,-50 from it gives -400,-810. Scaling by
    // 2 about the bar's pivot at 0,-960 turns the offset -400,150 into -800,300, and the quarter
    // turn makes that -300,-800.
    EXPECT_EQ(child->WorldAt(), (Vec3 { -400, -810 }));
    object->SetScale(2);
    EXPECT_EQ(child->WorldAt(), (Vec3 { -800, -660 }));
    object->SetAngle(90);
    const Vec3 at = child->WorldAt();
    EXPECT_NEAR(at.x, -300, 0.001);
    EXPECT_NEAR(at.y, -960 - 800, 0.001);

    child->SetAngles({ 180, 0, 30 });
    const Vec3 before = child->WorldAt(), corner = child->Corners()[2];
    child->SetParent(Scene::Root(), true);
    EXPECT_NEAR((child->WorldAt() - before).Length(), 0, 0.01);
    EXPECT_NEAR((child->Corners()[2] - corner).Length(), 0, 0.01);
    const Vec2 own = child->OnPlane(corner.Flat());
    EXPECT_NEAR((own - child->Area().max).Length(), 0, 0.01);
}

TEST(Fields, AreReadFromText)
{
    Probe probe;
    // Parses into the probe and prints the field back, so an accepted text is seen in its printed
    // form, such as Merry for merry.
    const auto set = [&](const char* name, const char* text) {
        const Field* field = infoOf<Probe>.FindField(name);
        return Parse(*field->type, field->In(&probe), text) ? Print(*field->type, field->In(&probe)) : "refused";
    };
    EXPECT_EQ(set("mood", "merry"), "Merry");
    EXPECT_EQ(set("mood", "sad"), "refused");
    EXPECT_EQ(set("count", "12"), "12");
    EXPECT_EQ(set("count", "12.5"), "refused");
    EXPECT_EQ(set("count", "99999999999"), "refused");
    EXPECT_EQ(set("seconds", "0.25"), "0.25");
    // isOn is not in Probe's own list; it is found through Component, which COMPONENT names as the
    // base.
    EXPECT_EQ(set("isOn", "no"), "no");
    Color color;
    EXPECT_TRUE(Parse(Value<Color>::type, &color, "#FA0"));
    // Each of the three digits is doubled and a full alpha added; five digits fit no accepted
    // form.
    EXPECT_EQ(Print(Value<Color>::type, &color), "#FFAA00FF");
    EXPECT_FALSE(Parse(Value<Color>::type, &color, "#FFAA0"));
    EXPECT_FALSE(Parse(Value<Color>::type, &color, "red"));
}
