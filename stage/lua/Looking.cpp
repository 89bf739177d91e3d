#include "stage/Control.h"
#include "stage/Group.h"
#include "stage/Image.h"
#include "stage/Input.h"
#include "stage/InputField.h"
#include "stage/Label.h"
#include "stage/Log.h"
#include "stage/Mixer.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/ScrollView.h"
#include "stage/Touch.h"
#include "stage/TreeDump.h"
#include "stage/lua/Words.h"
#include <filesystem>
#include <fmt/format.h>
#include <fstream>

// What a child sees and hears, and what a developer wants to know

bool IsSeen(const Object& object)
{
    for (const Object* at = &object; at; at = at->Parent().Get())
        if (const Ref<Group> group = at->Find<Group>(); group && group->IsActive() && group->Opacity() < 0.01f)
            return false;
    const Vec2 half = Scene::CanvasSize() / 2;
    Vec2 low { 1e9f, 1e9f }, high { -1e9f, -1e9f };
    for (const Vec3& corner : object.Corners()) {
        low = { std::min(low.x, corner.x), std::min(low.y, corner.y) };
        high = { std::max(high.x, corner.x), std::max(high.y, corner.y) };
    }
    return object.IsShown() && low.x < half.x && low.y < half.y && high.x > -half.x && high.y > -half.y;
}

template <class F> static void Walk(const Object& object, F&& visit)
{
    for (int i = 0; i < object.ChildCount(); ++i) {
        Object& child = object.ChildAt(i);
        if (!child.IsShown())
            continue;
        visit(child);
        Walk(child, visit);
    }
}

static bool EndsWith(const std::string& path, std::string_view end) // by whole names
{
    return path.ends_with(end) && (path.size() == end.size() || path[path.size() - end.size() - 1] == '/');
}

std::vector<Thing*> FindAll(std::string_view what, const Object& where)
{
    std::vector<Thing*> found;
    const bool isPath = what.find('/') != std::string_view::npos;
    Walk(where, [&](Object& object) {
        if (isPath ? EndsWith(object.Path(), what) : object.name == what)
            found.push_back(&object);
    });
    if (!found.empty())
        return found;
    if (const ClassInfo* info = ClassInfo::Find(what)) {
        Walk(where, [&](Object& object) {
            for (int i = 0; i < object.ComponentCount(); ++i)
                if (object.ComponentAt(i).Info().Is(*info))
                    found.push_back(&object.ComponentAt(i));
        });
        return found;
    }
    Walk(where, [&](Object& object) {
        if (const Ref<Label> label = object.Find<Label>(); label && label->Shown() == what)
            found.push_back(label.Get());
    });
    return found;
}

size_t Arrangement()
{
    size_t all = 0;
    const auto add = [&all](auto value) { all = all * 31 + std::hash<decltype(value)>()(value); };
    Walk(*Scene::Root(), [&](Object& object) {
        add(&object);
        if (const Ref<Label> label = object.Find<Label>())
            add(label->Shown());
        if (object.Find<Touch>()) {
            add(std::lround(object.WorldAt().x));
            add(std::lround(object.WorldAt().y));
        }
    });
    return all;
}

Object& ObjectOf(Thing& thing) { return static_cast<Object&>(*Fitting(&thing, infoOf<Object>)); }

static const Object& WhereFromLua(lua_State* lua, int at)
{
    Thing* thing = ThingFromLua(lua, at);
    return thing ? ObjectOf(*thing) : *Scene::Root();
}

std::string Texts()
{
    std::string texts;
    Walk(*Scene::Root(), [&](Object& object) {
        const Ref<Label> label = object.Find<Label>();
        if (label && IsSeen(object) && !label->Shown().empty() && texts.size() < 500)
            texts += fmt::format("{}\"{}\"", texts.empty() ? "" : ", ", label->Shown());
    });
    return texts.empty() ? "no text" : texts;
}

Thing& One(lua_State* lua, int at)
{
    if (Thing* thing = ThingFromLua(lua, at))
        return *thing;
    if (lua_type(lua, at) != LUA_TSTRING)
        Fail(fmt::format("this wants something on the screen or its name, not {}", Describe(lua, at)));
    const std::vector<Thing*> all = FindAll(lua_tostring(lua, at), *Scene::Root());
    for (Thing* thing : all)
        if (IsSeen(ObjectOf(*thing)))
            return *thing;
    if (all.empty())
        Fail(fmt::format("there is no {} on the screen, which shows {}", lua_tostring(lua, at), Texts()));
    return *all.front();
}

static int Find(lua_State* lua)
{
    if (lua_type(lua, 1) == LUA_TSTRING && ThingFromLua(lua, 2)) {
        const std::vector<Thing*> all = FindAll(lua_tostring(lua, 1), WhereFromLua(lua, 2));
        if (all.empty())
            Fail(fmt::format("there is no {} below {}", lua_tostring(lua, 1), Describe(lua, 2)));
        ThingToLua(lua, all.front());
    } else {
        ThingToLua(lua, &One(lua, 1));
    }
    return 1;
}

static int FindEach(lua_State* lua)
{
    lua_newtable(lua);
    for (Thing* thing : FindAll(luaL_checkstring(lua, 1), WhereFromLua(lua, 2))) {
        ThingToLua(lua, thing);
        lua_rawseti(lua, -2, lua_Integer(lua_rawlen(lua, -2)) + 1);
    }
    return 1;
}

bool IsVisible(lua_State* lua, int at)
{
    if (lua_type(lua, at) != LUA_TSTRING)
        return !IsGone(lua, at) && IsSeen(ObjectOf(One(lua, at)));
    const std::vector<Thing*> all = FindAll(lua_tostring(lua, at), *Scene::Root());
    return std::ranges::any_of(all, [](Thing* thing) { return IsSeen(ObjectOf(*thing)); });
}

static int Visible(lua_State* lua)
{
    lua_pushboolean(lua, IsVisible(lua, 1));
    return 1;
}

static int Count(lua_State* lua)
{
    const auto all = FindAll(luaL_checkstring(lua, 1), WhereFromLua(lua, 2));
    lua_pushinteger(lua, std::ranges::count_if(all, [](Thing* thing) { return IsSeen(ObjectOf(*thing)); }));
    return 1;
}

void Save(const std::string& file, const Pixels& pixels)
{
    if (const auto folder = std::filesystem::path(file).parent_path(); !folder.empty())
        std::filesystem::create_directories(folder);
    std::ofstream out(file, std::ios::binary);
    out << WritePng(pixels);
    if (!out.flush())
        Fail("no picture can be written to " + file);
}

// Beyond the edge, though what it belongs to is seen, and no list brings it.
static bool LiesOutside(const Object& object)
{
    for (const Object* at = &object; at; at = at->Parent().Get())
        if (at->Find<ScrollView>())
            return false;
    const Vec2 at = object.WorldAt().Flat(), half = Scene::CanvasSize() / 2;
    return (std::abs(at.x) > half.x || std::abs(at.y) > half.y) && IsSeen(*object.Parent());
}

static bool IsTooLong(Label& label)
{
    const Vec2 box = label.object->Area().Size();
    const Lines& laid = label.Laid();
    const bool isTiny = laid.scale < 0.7f;
    return isTiny || (box.x > 0 && laid.width > box.x * 1.05f) || (box.y > 0 && laid.height > box.y * 1.5f);
}

void CheckScreen()
{
    Walk(*Scene::Root(), [](Object& object) {
        if (const Ref<Control> control = object.Find<Control>(); control && control->IsActive() && LiesOutside(object))
            Fail(object.Path() + " lies outside the screen");
        const Ref<Label> label = object.Find<Label>();
        if (label && label->IsActive() && !object.Find<InputField>() && IsSeen(object) && IsTooLong(*label))
            Fail(fmt::format("\"{}\" is too long for {}", label->Shown(), object.Path()));
    });
}

static int TakePicture(lua_State* lua) // picture("board.png"), picture("card.png", "Card")
{
    const std::string file = FromLua<std::string>(lua, 1);
    if (lua_isnoneornil(lua, 2))
        CheckScreen();
    Save(file, lua_isnoneornil(lua, 2) ? Screen::Read() : Screen::Read(ObjectOf(One(lua, 2))));
    return 0;
}

namespace {
// What a thing shows: the pictures, colours and texts of all that lies in it, with a space in between.
struct Look {
    FIELDS(sprite, color, text)
    std::string sprite, color, text;
    bool operator==(const Look&) const = default;
};
}

static void See(const Object& object, Look& look)
{
    const auto add = [](std::string& all, const std::string& one) { all += (all.empty() ? "" : " ") + one; };
    const Ref<Graphic> graphic = object.Find<Graphic>();
    if (graphic && graphic->IsOn() && graphic->color.a > 0) {
        add(look.color, Print(Value<Color>::type, &graphic->color));
        if (const Ref<Picture> picture = object.Find<Picture>(); picture && picture->GetSprite())
            add(look.sprite, picture->GetSprite().Name());
        if (const Ref<Label> label = object.Find<Label>())
            add(look.text, label->Shown());
    }
    for (int i = 0; i < object.ChildCount(); ++i)
        if (object.ChildAt(i).IsActive())
            See(object.ChildAt(i), look);
}

static Look LookAt(const Object& object)
{
    Look look;
    See(object, look);
    return look;
}

static int LookAtOne(lua_State* lua)
{
    ToLua(lua, LookAt(ObjectOf(One(lua, 1))));
    return 1;
}

// What shows the same may be turned or drawn in another way: then its pixels tell.
static bool IsAlike(Ref<Object> one, Ref<Object> other)
{
    const Look look = LookAt(*one);
    if (look == Look() || look != LookAt(*other))
        return false;
    const Pixels a = Screen::Read(*one), b = Screen::Read(*other);
    if (std::ranges::count(a.rgba, 0) == std::ssize(a.rgba))
        return false; // Nothing can be drawn here.
    double difference = 0;
    for (size_t i = 0; i < std::min(a.rgba.size(), b.rgba.size()); ++i)
        difference += std::abs(int(a.rgba[i]) - int(b.rgba[i]));
    return a.width == b.width && a.height == b.height && difference < 255 * 0.01 * double(a.rgba.size());
}

// Whether the screen would look different without what a finger touches there. Where that shows nothing itself, as the
// area around a small picture, it is all that it lies in.
static int IsNoticed(lua_State* lua)
{
    const Object* touched =
        lua_istable(lua, 1) ? Input::TakerAt(FromLua<Vec2>(lua, 1), Input::Way::Drag).Get() : &ObjectOf(One(lua, 1));
    while (touched && LookAt(*touched) == Look())
        touched = touched->Parent().Get();
    lua_pushboolean(lua, touched && Screen::Read().rgba != Screen::ReadWithout(*touched).rgba);
    return 1;
}

static int PrintAll(lua_State* lua)
{
    std::string line;
    for (int i = 1; i <= lua_gettop(lua); ++i)
        line += (i > 1 ? "  " : "") + (lua_isstring(lua, i) ? std::string(lua_tostring(lua, i)) : Describe(lua, i));
    std::puts(line.c_str());
    return 0;
}

static std::vector<std::string> Log()
{
    constexpr const char* kinds[] = { "error", "assert", "warning", "log", "exception" };
    std::vector<std::string> lines;
    for (size_t i = LogStart(); i < LogLines().size(); ++i)
        lines.push_back(fmt::format("{}: {}", kinds[int(LogLines()[i].first)], LogLines()[i].second));
    return lines;
}

static const PlainWord plainWords[] = {
    { "find", Find },
    { "find_all", FindEach },
    { "count", Count },
    { "visible", Visible },
    { "picture", TakePicture },
    { "print", PrintAll },
    { "look", LookAtOne },
    { "noticed", IsNoticed },
};
static const Driver::Word words[] = {
    { "sounds", Mixer::Playing },
    { "log", Log },
    { "alike", IsAlike },
    { "tree", [] { return TreeDump(*Scene::Root()); } },
};
