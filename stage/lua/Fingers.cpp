#include "stage/Beside.h"
#include "stage/Camera.h"
#include "stage/Image.h"
#include "stage/Input.h"
#include "stage/Microphone.h"
#include "stage/Scene.h"
#include "stage/ScrollView.h"
#include "stage/lua/Words.h"
#include <fmt/format.h>

// What a child does with the phone

static Vec2 Centre(const Object& object) { return object.ToWorld(object.Area().Centre()).Flat(); }

// Where a finger goes: to a place {x, y}, or to the middle of something.
static Vec2 Goal(lua_State* lua, int at)
{
    return lua_istable(lua, at) ? FromLua<Vec2>(lua, at) : Centre(ObjectOf(One(lua, at)));
}

static bool IsBelow(const Object* object, const Object* above)
{
    for (; object; object = object->Parent().Get())
        if (object == above)
            return true;
    return false;
}

static bool IsReached(const Object& wanted, Input::Way way)
{
    const Object* taker = Input::TakerAt(Centre(wanted), way).Get();
    return taker && (IsBelow(taker, &wanted) || IsBelow(&wanted, taker));
}

// What a finger is sent to: of several things with one name the first that it reaches, past those that are covered.
static const Object& Wanted(lua_State* lua, int at, Input::Way way)
{
    if (lua_type(lua, at) == LUA_TSTRING)
        for (Thing* thing : FindAll(lua_tostring(lua, at), *Scene::Root()))
            if (IsSeen(ObjectOf(*thing)) && IsReached(ObjectOf(*thing), way))
                return ObjectOf(*thing);
    return ObjectOf(One(lua, at));
}

// A finger that finds nothing, or something else than it was sent to, is a mistake of the app or of the script.
static Vec2 CheckedGoal(lua_State* lua, int at, Input::Way way)
{
    const Object* wanted = lua_istable(lua, at) ? nullptr : &Wanted(lua, at, way);
    const Vec2 goal = wanted ? Centre(*wanted) : Goal(lua, at), half = Scene::CanvasSize() / 2;
    const std::string what = wanted ? wanted->Path() : Describe(lua, at);
    if (std::abs(goal.x) > half.x || std::abs(goal.y) > half.y)
        Fail(fmt::format("{} lies outside the screen", what));
    const Object* taker = Input::TakerAt(goal, way).Get();
    const Object* under = Input::ObjectAt(goal).Get();
    const std::string above = under ? "; " + under->Path() + " lies there" : "";
    if (!taker)
        Fail(fmt::format("nothing can be {} at {}{}", way == Input::Way::Tap ? "tapped" : "dragged", what, above));
    if (wanted && !IsReached(*wanted, way))
        Fail(fmt::format("{} is covered{}", what, above));
    return goal;
}

static constexpr double press = 0.05; // Small fingers are quick.

// The first one that is free, as on a phone: others may rest on the screen.
static int FreeFinger()
{
    const std::vector<Input::Held>& held = Input::Fingers();
    int finger = 0;
    while (std::ranges::any_of(held, [&](const Input::Held& one) { return one.finger == finger && !one.isLifted; }))
        ++finger;
    return finger;
}

static int LastFinger() { return Input::Fingers().empty() ? 0 : Input::Fingers().back().finger; }

static int FingerFrom(lua_State* lua, int at, int usual) { return int(luaL_optinteger(lua, at, usual + 1)) - 1; }

static int Tap(lua_State* lua)
{
    const Vec2 at = CheckedGoal(lua, 1, Input::Way::Tap);
    while (Input::IsEcho(at)) // It is meant, and so was looked at first.
        RunFrame();
    const int finger = FreeFinger();
    Input::Finger(finger, Input::Phase::Down, at);
    RunFor(press);
    Input::Finger(finger, Input::Phase::Up, at);
    RunFrame();
    return 0;
}

static void MoveFinger(int finger, Vec2 from, Vec2 to, double seconds)
{
    const int steps = std::max(1, int(std::lround(seconds / frameSeconds)));
    for (int i = 1; i <= steps; ++i) {
        Input::Finger(finger, Input::Phase::Move, from + (to - from) * (float(i) / float(steps)));
        RunFrame();
    }
}

static int Drag(lua_State* lua) // drag(from, to, seconds)
{
    const Vec2 from = CheckedGoal(lua, 1, Input::Way::Drag), to = Goal(lua, 2);
    const int finger = FreeFinger();
    Input::Finger(finger, Input::Phase::Down, from);
    RunFor(press);
    MoveFinger(finger, from, to, lua_isnumber(lua, 3) ? lua_tonumber(lua, 3) : 0.3);
    Input::Finger(finger, Input::Phase::Up, to);
    RunFrame();
    return 0;
}

// For several fingers, and for what looks at them by itself: press(at, finger), move(to, seconds, finger),
// lift(finger). Without a number it is the first one that is free, and then the last one that landed.
static int Press(lua_State* lua)
{
    Input::Finger(FingerFrom(lua, 2, FreeFinger()), Input::Phase::Down, Goal(lua, 1));
    RunFrame();
    return 0;
}

static Vec2 FingerAt(int finger)
{
    for (const Input::Held& held : Input::Fingers())
        if (held.finger == finger && !held.isLifted)
            return held.at;
    Fail(fmt::format("finger {} is not on the screen", finger + 1));
}

static int Move(lua_State* lua)
{
    const int finger = FingerFrom(lua, 3, LastFinger());
    MoveFinger(finger, FingerAt(finger), Goal(lua, 1), luaL_optnumber(lua, 2, 0.3));
    return 0;
}

static int Lift(lua_State* lua)
{
    const int finger = FingerFrom(lua, 1, LastFinger());
    Input::Finger(finger, Input::Phase::Up, FingerAt(finger));
    RunFrame();
    return 0;
}

static void PressKey(std::string name)
{
    Input::Key(name, true);
    RunFrame();
    Input::Key(name, false);
    RunFrame();
}

static void Write(std::string text)
{
    Input::Text(text);
    RunFrame();
}

static void Focus(bool isWon)
{
    if (!isWon)
        Input::CancelFingers();
    Scene::onFocus(isWon);
    RunFrame();
}

static void Pause(bool isPaused)
{
    Scene::onPause(isPaused);
    RunFrame();
}

static void Speak(std::string sound) // a file, or the name of a sound
{
    Clip clip = Clip::Open(sound);
    if (!clip)
        clip = Clip::Find(sound);
    if (!clip)
        Fail("there is no sound " + sound);
    Microphone::Feed(clip);
}

static void LookAt(std::optional<std::string> file, std::optional<int> turned)
{
    std::optional<Pixels> pixels = Pixels();
    if (file) {
        auto loaded = LoadImage(*file);
        while (!IsReady(loaded) && RunNextBeside()) { }
        pixels = loaded.get();
    }
    if (!pixels)
        Fail("there is no picture in " + *file);
    Camera::Feed(std::move(*pixels), turned.value_or(0));
}

static const PlainWord plainWords[] = { { "tap", Tap }, { "drag", Drag }, { "press", Press }, { "move", Move },
    { "lift", Lift } };
static const Driver::Word words[] = {
    { "wheel", ScrollView::Roll },
    { "key", PressKey },
    { "back", [] { PressKey("Escape"); } },
    { "write", Write },
    { "focus", Focus },
    { "pause", Pause },
    { "tilt", Input::Tilt },
    { "microphone", Speak },
    { "is_recording", Microphone::IsRecording },
    { "camera", LookAt },
};
