#include "stage/Log.h"
#include "stage/Object.h"
#include "stage/lua/Lua.h"
#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

// A thing in Lua is one userdata for as long as someone holds it, so that it can be compared and be a table's key. Its
// class has a metatable, which collects the members that were asked for.
//
// An object also answers for its components, and a component for its object: find("Next").text is the text of the label
// on it.

static const char things = 0, members = 0, places = 0; // keys in the registry and in metatables

namespace {
struct Handle {
    Ref<Thing> thing;
    const ClassInfo* info;
};
}

static Thing* Use(lua_State* lua, int at)
{
    const Handle& handle = *static_cast<Handle*>(lua_touserdata(lua, at));
    if (Thing* thing = handle.thing.Get())
        return thing;
    lua_getiuservalue(lua, at, 1);
    const std::string name = lua_tostring(lua, -1);
    lua_pop(lua, 1);
    throw std::runtime_error(fmt::format("{} is gone", name.empty() ? handle.info->name : name));
}

static bool HasMark(lua_State* lua, int at, const void* mark)
{
    if (lua_type(lua, at) != LUA_TUSERDATA || !lua_getmetatable(lua, at))
        return false;
    const bool has = lua_rawgetp(lua, -1, mark) != LUA_TNIL;
    lua_pop(lua, 2);
    return has;
}

Thing* ThingFromLua(lua_State* lua, int at)
{
    at = lua_absindex(lua, at);
    return HasMark(lua, at, &members) ? Use(lua, at) : nullptr;
}

bool IsGone(lua_State* lua, int at)
{
    return HasMark(lua, at, &members) && !static_cast<Handle*>(lua_touserdata(lua, at))->thing;
}

Thing* Fitting(Thing* thing, const ClassInfo& wanted)
{
    if (&wanted == &infoOf<Thing> || InfoOf(*thing).Is(wanted))
        return thing;
    const auto* component = dynamic_cast<Component*>(thing);
    Object* object = component ? component->object : dynamic_cast<Object*>(thing);
    if (!object || &wanted == &infoOf<Object>)
        return object;
    return object->Find(wanted);
}

// ---- Fields ----

static void Changed(Thing* thing)
{
    if (auto* object = dynamic_cast<Object*>(thing))
        object->Touch();
    else if (auto* component = dynamic_cast<Component*>(thing))
        component->Changed();
}

namespace {
// The way from a thing to a list or record in it, gone anew each time: lists move.
struct Way {
    static constexpr int longest = 6;
    struct Step {
        const Type* list; // none: a field, at this offset
        uint32_t number;
    };
    Step steps[longest];
    int length = 0;
    const Type* type;
    const ClassInfo* of;
};
}

namespace {
struct Root { // what they stand in
    void* at;
    Thing* thing; // if it is one
};
}

static void* Follow(const Way& way, const Root& root)
{
    void* at = root.at;
    for (const Way::Step& step : std::span(way.steps, size_t(way.length))) {
        if (step.list && step.number >= step.list->count(at))
            throw std::runtime_error("this item of the list is gone");
        at = step.list ? step.list->at(at, step.number) : static_cast<char*>(at) + step.number;
    }
    return at;
}

static Way Further(Way way, Way::Step step, const Type& type, const ClassInfo* of)
{
    if (way.length == Way::longest)
        throw std::runtime_error("lists lie too deep in one another");
    way.steps[way.length++] = step;
    way.type = &type;
    way.of = of;
    return way;
}

// Lists and records are shown where they stand; everything else is a value. The thing lies at place `owner`, or another
// place in it.
static int Give(lua_State* lua, const Way& way, const void* at, int owner, bool isPlace)
{
    if (way.type->kind != Type::List && way.type->kind != Type::Record) {
        PartToLua(lua, *way.type, at);
        return 1;
    }
    new (lua_newuserdatauv(lua, sizeof(Way), 1)) Way(way);
    if (isPlace)
        lua_getiuservalue(lua, owner, 1);
    else
        lua_pushvalue(lua, owner);
    lua_setiuservalue(lua, -2, 1);
    lua_rawgetp(lua, LUA_REGISTRYINDEX, &places);
    lua_setmetatable(lua, -2);
    return 1;
}

static void Take(lua_State* lua, int value, const Field& field, Thing* thing, std::string_view owner, void* to)
{
    try {
        FromLua(lua, value, *field.type, field.of, to);
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}.{} {}", owner, field.name, error.what()));
    }
    Changed(thing);
}

// ---- Members of a class ----

namespace {
struct Member {
    const Field* field = nullptr;
    const Method* method = nullptr;
    const ClassInfo* owner = nullptr;
};
}

static Member FindOwnMember(const ClassInfo& info, std::string_view name)
{
    for (const ClassInfo* at = &info; at; at = at->base) {
        for (const std::span<const Field> fields : { at->fields, at->state })
            if (const Field* field = FindField(fields, name))
                return { field, nullptr, at };
        for (const Method& method : at->methods)
            if (method.name == name)
                return { nullptr, &method, at };
    }
    return {};
}

static Member FindMember(const ClassInfo& info, std::string_view name) // also by another name
{
    if (const Member own = FindOwnMember(info, name); own.owner)
        return own;
    const std::string_view called = MethodCalled(info.name, name);
    return called.empty() ? Member() : FindMember(info, called);
}

static std::string_view Text(lua_State* lua, int at)
{
    size_t length = 0;
    const char* text = lua_type(lua, at) == LUA_TSTRING ? lua_tolstring(lua, at, &length) : "";
    return { text, length };
}

static bool PushWord(lua_State* lua, const ClassInfo& info, std::string_view name);

static int CallMethod(lua_State* lua)
{
    return Guarded(lua, [&] {
        const auto& method = *static_cast<const Method*>(lua_touserdata(lua, lua_upvalueindex(1)));
        const auto& owner = *static_cast<const ClassInfo*>(lua_touserdata(lua, lua_upvalueindex(2)));
        Thing* thing = ThingFromLua(lua, 1);
        Thing* self = thing ? Fitting(thing, owner) : nullptr;
        if (!self)
            throw std::runtime_error(fmt::format("{1} is called as x:{1}() of a {0}", owner.name, method.name));
        return CallFreely(lua, [&] {
            const int arguments = lua_gettop(lua);
            try {
                return CallFromLua(lua, owner, method, self);
            } catch (const Misfit& misfit) {
                TryNextForm(lua, arguments, misfit);
                // A word with the name of a method is a further form of it, for other arguments.
                if (!PushWord(lua, InfoOf(*self), method.name))
                    throw;
                return CallTopWord(lua);
            }
        });
    });
}

static void AddNames(std::string& names, const ClassInfo& info)
{
    for (const ClassInfo* at = &info; at; at = at->base) {
        for (const std::span<const Field> fields : { at->fields, at->state })
            for (const Field& field : fields)
                names += fmt::format("{}{}", names.empty() ? "" : ", ", field.name);
        for (const Method& method : at->methods)
            names += fmt::format("{}{}()", names.empty() ? "" : ", ", method.name);
    }
}

[[noreturn]] static void ThrowUnknown(const Thing& thing, std::string_view name)
{
    std::string names;
    AddNames(names, InfoOf(thing));
    throw std::runtime_error(fmt::format("{} has no {}; it has {}", NameOf(thing), name, names));
}

// A word whose first argument is such a thing, SequenceAnimation.Play(frames, true), is one of its methods, too:
// frames:Play(true). Puts it on the stack; false: there is none.
static bool PushWord(lua_State* lua, const ClassInfo& info, std::string_view name)
{
    const int top = lua_gettop(lua);
    lua_pushglobaltable(lua);
    for (const ClassInfo* at = &info; at; at = at->base) {
        lua_pushlstring(lua, at->name.data(), at->name.size());
        if (lua_rawget(lua, top + 1) == LUA_TTABLE) {
            lua_pushlstring(lua, name.data(), name.size());
            lua_rawget(lua, -2);
            if (IsWord(lua, -1)) {
                lua_replace(lua, top + 1);
                lua_settop(lua, top + 1);
                return true;
            }
        }
        lua_settop(lua, top + 1);
    }
    lua_settop(lua, top);
    return false;
}

// Whoever of the same object has a member of that name: the thing itself, its object, then the components in order.
static Thing* Knowing(lua_State* lua, Thing* thing, std::string_view name)
{
    const auto knows = [&](const Thing& one) {
        if (FindMember(InfoOf(one), name).owner)
            return true;
        const bool isWord = PushWord(lua, InfoOf(one), name);
        lua_pop(lua, isWord ? 1 : 0);
        return isWord;
    };
    if (knows(*thing))
        return thing;
    const auto* component = dynamic_cast<Component*>(thing);
    Object* object = component ? component->object : dynamic_cast<Object*>(thing);
    if (!object || knows(*object))
        return object;
    for (int i = 0; i < object->ComponentCount(); ++i)
        if (knows(object->ComponentAt(i)))
            return &object->ComponentAt(i);
    return nullptr;
}

static int GetOther(lua_State* lua, Thing* thing)
{
    const std::string_view name = Text(lua, 2);
    auto* component = dynamic_cast<Component*>(thing);
    Object* object = component ? component->object : dynamic_cast<Object*>(thing);
    if (object && name == "object") {
        ThingToLua(lua, object);
        return 1;
    }
    if (const ClassInfo* info = ClassInfo::Find(name); object && info) { // find("Next").Button
        ThingToLua(lua, object->Find(*info));
        return 1;
    }
    Thing* knowing = Knowing(lua, thing, name);
    if (!knowing)
        ThrowUnknown(*thing, name);
    ThingToLua(lua, knowing);
    lua_pushvalue(lua, 2);
    lua_gettable(lua, -2);
    return 1;
}

static int Get(lua_State* lua)
{
    return Guarded(lua, [&] {
        Thing* thing = Use(lua, 1);
        lua_pushvalue(lua, 2);
        int kind = lua_rawget(lua, lua_upvalueindex(1));
        if (kind == LUA_TNIL) {
            Member member = FindOwnMember(InfoOf(*thing), Text(lua, 2));
            if (!member.owner && !PushWord(lua, InfoOf(*thing), Text(lua, 2))) { // It may do more than the method.
                member = FindMember(InfoOf(*thing), Text(lua, 2));
                if (!member.owner)
                    return GetOther(lua, thing);
            }
            if (member.field) {
                lua_pushlightuserdata(lua, const_cast<Field*>(member.field));
            } else if (member.method) {
                lua_pushlightuserdata(lua, const_cast<Method*>(member.method));
                lua_pushlightuserdata(lua, const_cast<ClassInfo*>(member.owner));
                lua_pushcclosure(lua, CallMethod, 2);
            }
            lua_pushvalue(lua, 2);
            lua_pushvalue(lua, -2);
            lua_rawset(lua, lua_upvalueindex(1));
            kind = lua_type(lua, -1);
        }
        if (kind == LUA_TFUNCTION)
            return 1;
        const Field& field = *static_cast<const Field*>(lua_touserdata(lua, -1));
        const Way way { { { nullptr, field.at } }, 1, field.type, field.of };
        return Give(lua, way, field.In(thing), 1, false);
    });
}

static bool isAssigned = false;
bool IsAssigned(lua_State*) { return isAssigned; }

static int Assign(lua_State* lua, const ClassInfo& owner, const Method& method, Thing* self) // card.onTap = …
{
    lua_remove(lua, 2); // Arguments begin there.
    const struct Assigning {
        Assigning() { isAssigned = true; }
        ~Assigning() { isAssigned = false; }
    } assigning;
    CallFromLua(lua, owner, method, self);
    return 0;
}

static int Set(lua_State* lua)
{
    return Guarded(lua, [&] {
        Thing* thing = Use(lua, 1);
        const std::string_view name = Text(lua, 2);
        Thing* knowing = Knowing(lua, thing, name);
        const Member member = knowing ? FindMember(InfoOf(*knowing), name) : Member();
        if (member.method && member.method->isValue)
            return Assign(lua, *member.owner, *member.method, knowing);
        if (!member.field)
            ThrowUnknown(*thing, name);
        if (name == "isActive" && dynamic_cast<Object*>(knowing))
            static_cast<Object*>(knowing)->SetActive(FromLua<bool>(lua, 3));
        else if (name == "isOn" && member.owner == &infoOf<Component>)
            static_cast<Component*>(knowing)->SetOn(FromLua<bool>(lua, 3));
        else
            Take(lua, 3, *member.field, knowing, member.owner->name, member.field->In(knowing));
        return 0;
    });
}

static void Function(lua_State* lua, const char* name, lua_CFunction function)
{
    lua_pushcfunction(lua, function);
    lua_setfield(lua, -2, name);
}

static int AddComponent(lua_State* lua) // object:Add("Picture")
{
    return Guarded(lua, [&] {
        auto* object = dynamic_cast<Object*>(ThingFromLua(lua, 1));
        const ClassInfo* info = ClassInfo::Find(Text(lua, 2));
        if (!object || !info)
            throw std::runtime_error(fmt::format("Add wants an object and the name of a class, not {}", Text(lua, 2)));
        ThingToLua(lua, object->Add(*info));
        return 1;
    });
}

static void PushMetatable(lua_State* lua, const ClassInfo& info)
{
    if (lua_rawgetp(lua, LUA_REGISTRYINDEX, &info) != LUA_TNIL)
        return;
    lua_pop(lua, 1);
    lua_newtable(lua);
    lua_newtable(lua); // the members
    if (&info == &infoOf<Object>)
        Function(lua, "Add", AddComponent);
    lua_pushvalue(lua, -1);
    lua_rawsetp(lua, -3, &members);
    lua_pushcclosure(lua, Get, 1);
    lua_setfield(lua, -2, "__index");
    Function(lua, "__newindex", Set);
    Function(lua, "__tostring", [](lua_State* lua) {
        const Thing* thing = static_cast<Handle*>(lua_touserdata(lua, 1))->thing.Get();
        lua_getiuservalue(lua, 1, 1);
        lua_pushstring(lua, thing ? NameOf(*thing).c_str() : " (gone)");
        if (thing)
            lua_remove(lua, -2);
        else
            lua_concat(lua, 2);
        return 1;
    });
    lua_pushboolean(lua, false);
    lua_setfield(lua, -2, "__metatable");
    lua_pushvalue(lua, -1);
    lua_rawsetp(lua, LUA_REGISTRYINDEX, &info);
}

void ThingToLua(lua_State* lua, const Thing* thing)
{
    if (!thing || thing->IsGone())
        return lua_pushnil(lua);
    const Ref<Thing> ref(const_cast<Thing*>(thing));
    const auto key = lua_Integer(ref.Number());
    lua_rawgetp(lua, LUA_REGISTRYINDEX, &things);
    if (lua_rawgeti(lua, -1, key) == LUA_TNIL) {
        lua_pop(lua, 1);
        const ClassInfo& info = InfoOf(*thing);
        new (lua_newuserdatauv(lua, sizeof(Handle), 1)) Handle { ref, &info };
        lua_pushstring(lua, NameOf(*thing).c_str());
        lua_setiuservalue(lua, -2, 1);
        PushMetatable(lua, info);
        lua_setmetatable(lua, -2);
        lua_pushvalue(lua, -1);
        lua_rawseti(lua, -3, key);
    }
    lua_remove(lua, -2);
}

// ---- Lists and records in things ----

static Root OwnerOf(lua_State* lua, int place)
{
    lua_getiuservalue(lua, place, 1);
    Root root {};
    if (HasMark(lua, -1, &members))
        root.at = root.thing = Use(lua, lua_gettop(lua));
    else if (!(root.at = *static_cast<void**>(lua_touserdata(lua, -1))))
        throw std::runtime_error("this record is known only as long as its method runs");
    lua_pop(lua, 1);
    return root;
}

std::shared_ptr<LuaKept> RecordToLua(lua_State* lua, const Type& type, void* record)
{
    new (lua_newuserdatauv(lua, sizeof(Way), 1)) Way { {}, 0, &type, nullptr };
    auto* root = static_cast<void**>(lua_newuserdatauv(lua, sizeof(void*), 0));
    *root = record;
    std::shared_ptr<LuaKept> kept(new LuaKept(lua, -1), [root](LuaKept* kept) {
        *root = nullptr;
        delete kept;
    });
    lua_setiuservalue(lua, -2, 1);
    lua_rawgetp(lua, LUA_REGISTRYINDEX, &places);
    lua_setmetatable(lua, -2);
    return kept;
}

Place PlaceFromLua(lua_State* lua, int at)
{
    at = lua_absindex(lua, at);
    const int top = lua_gettop(lua);
    lua_rawgetp(lua, LUA_REGISTRYINDEX, &places);
    const bool isPlace = lua_getmetatable(lua, at) && lua_rawequal(lua, -1, -2);
    lua_settop(lua, top);
    if (!isPlace)
        return {};
    const Way& way = *static_cast<Way*>(lua_touserdata(lua, at));
    return { way.type, Follow(way, OwnerOf(lua, at)) };
}

bool ListBelow(lua_State* lua, int at, const std::function<void()>& take)
{
    const Place list = lua_isuserdata(lua, at) ? PlaceFromLua(lua, at) : Place {};
    if (!list.type || list.type->kind != Type::List)
        return false;
    at = lua_absindex(lua, at);
    luaL_checkstack(lua, 10, nullptr);
    const Way& way = *static_cast<Way*>(lua_touserdata(lua, at));
    for (size_t i = 0; i < list.type->count(list.at); ++i) {
        Give(lua, Further(way, { list.type, uint32_t(i) }, *list.type->item, way.of), list.type->at(list.at, i), at,
            true);
        take();
        lua_pop(lua, 1);
    }
    return true;
}

bool CopyBelow(lua_State* lua, int at)
{
    const Place place = lua_isuserdata(lua, at) ? PlaceFromLua(lua, at) : Place {};
    if (place.type)
        ToLua(lua, *place.type, place.at);
    return place.type;
}

void* RecordFromLua(lua_State* lua, int at, const Type& type)
{
    const Place place = lua_isuserdata(lua, at) ? PlaceFromLua(lua, at) : Place {};
    return place.type == &type ? place.at : nullptr;
}

bool PlaceToLua(lua_State* lua, const Thing* owner, const Type& type, const void* record)
{
    auto* thing = const_cast<Thing*>(owner);
    const auto put = [&](const Way& way) {
        ThingToLua(lua, owner);
        new (lua_newuserdatauv(lua, sizeof(Way), 1)) Way(way);
        lua_insert(lua, -2);
        lua_setiuservalue(lua, -2, 1);
        lua_rawgetp(lua, LUA_REGISTRYINDEX, &places);
        lua_setmetatable(lua, -2);
        return true;
    };
    const auto find = [&](const Field& field) {
        void* at = field.In(thing);
        if (field.type == &type && at == record)
            return put({ { { nullptr, field.at } }, 1, &type, field.of });
        if (field.type->kind == Type::List && field.type->item == &type)
            for (size_t i = 0; i < field.type->count(at); ++i)
                if (field.type->at(at, i) == record)
                    return put({ { { nullptr, field.at }, { field.type, uint32_t(i) } }, 2, &type, field.of });
        return false;
    };
    for (const ClassInfo* info = &InfoOf(*owner); info; info = info->base)
        if (std::ranges::any_of(info->fields, find) || std::ranges::any_of(info->state, find))
            return true;
    return false;
}

// What `place[key]` is; without a type when there is none.
static Way Below(lua_State* lua, const Way& way, const void* at)
{
    if (way.type->kind == Type::List) {
        const lua_Integer index = lua_isinteger(lua, 2) ? lua_tointeger(lua, 2) : 0;
        if (index < 1 || size_t(index) > way.type->count(at))
            return {};
        return Further(way, { way.type, uint32_t(index - 1) }, *way.type->item, way.of);
    }
    const Field* field = FindField(way.type->fields(), Text(lua, 2));
    if (!field)
        field = FindField(way.type->state(), Text(lua, 2));
    return field ? Further(way, { nullptr, field->at }, *field->type, field->of) : Way {};
}

static const ClassInfo rules { .name = "Rules" };

static int CallBelow(lua_State* lua) // game.rules:IsWon()
{
    return Guarded(lua, [&] {
        const auto& method = *static_cast<const Method*>(lua_touserdata(lua, lua_upvalueindex(1)));
        const Place record = PlaceFromLua(lua, 1);
        if (record.type != lua_touserdata(lua, lua_upvalueindex(2)))
            throw std::runtime_error(fmt::format("{0} is called as x:{0}() of its record", method.name));
        return CallFreely(lua, [&] { return CallFromLua(lua, rules, method, static_cast<Thing*>(record.at)); });
    });
}

static const Method* FindMethodBelow(const Type& record, std::string_view name)
{
    const auto methods = record.kind == Type::Record ? record.methods() : std::span<const Method>();
    const auto method = std::ranges::find(methods, name, &Method::name);
    return method == methods.end() ? nullptr : &*method;
}

static bool PushMethodBelow(lua_State* lua, const Type& record, std::string_view name)
{
    const Method* method = FindMethodBelow(record, name);
    if (!method)
        return false;
    lua_pushlightuserdata(lua, const_cast<Method*>(method));
    lua_pushlightuserdata(lua, const_cast<Type*>(&record));
    lua_pushcclosure(lua, CallBelow, 2);
    return true;
}

static int GetBelow(lua_State* lua)
{
    return Guarded(lua, [&] {
        const Way& way = *static_cast<Way*>(lua_touserdata(lua, 1));
        const Root owner = OwnerOf(lua, 1);
        const Way below = Below(lua, way, Follow(way, owner));
        if (!below.type) {
            if (!PushMethodBelow(lua, *way.type, Text(lua, 2)))
                lua_pushnil(lua);
            return 1;
        }
        return Give(lua, below, Follow(below, owner), 1, true);
    });
}

static int SetBelow(lua_State* lua)
{
    return Guarded(lua, [&] {
        const Way& way = *static_cast<Way*>(lua_touserdata(lua, 1));
        const Root owner = OwnerOf(lua, 1);
        void* at = Follow(way, owner);
        if (way.type->kind == Type::List && lua_isinteger(lua, 2)) { // list[#list + 1] = x, list[#list] = nil
            const auto count = lua_Integer(way.type->count(at)), index = lua_tointeger(lua, 2);
            if (lua_isnil(lua, 3) && index == count && count > 0) {
                way.type->resize(at, size_t(count - 1));
                Changed(owner.thing);
                return 0;
            }
            if (index == count + 1)
                way.type->resize(at, size_t(index));
        }
        const Way below = Below(lua, way, at);
        if (const Method* method = below.type ? nullptr : FindMethodBelow(*way.type, Text(lua, 2));
            method && method->isValue)
            return Assign(lua, rules, *method, static_cast<Thing*>(at));
        if (!below.type)
            throw std::runtime_error(fmt::format("there is no {} in it", Describe(lua, 2)));
        FromLua(lua, 3, *below.type, below.of, Follow(below, owner));
        Changed(owner.thing);
        return 0;
    });
}

static int CountBelow(lua_State* lua)
{
    return Guarded(lua, [&] {
        const Place place = PlaceFromLua(lua, 1);
        lua_pushinteger(lua, place.type->kind == Type::List ? lua_Integer(place.type->count(place.at)) : 0);
        return 1;
    });
}

void OpenThings(lua_State* lua)
{
    lua_newtable(lua); // Forgets whom nobody holds.
    lua_newtable(lua);
    lua_pushstring(lua, "v");
    lua_setfield(lua, -2, "__mode");
    lua_setmetatable(lua, -2);
    lua_rawsetp(lua, LUA_REGISTRYINDEX, &things);

    lua_newtable(lua);
    Function(lua, "__index", GetBelow);
    Function(lua, "__newindex", SetBelow);
    Function(lua, "__len", CountBelow);
    Function(lua, "__tostring", [](lua_State* lua) {
        return Guarded(lua, [&] {
            const Place place = PlaceFromLua(lua, 1);
            ToLua(lua, *place.type, place.at);
            lua_pushstring(lua, Describe(lua, -1).c_str());
            return 1;
        });
    });
    lua_rawsetp(lua, LUA_REGISTRYINDEX, &places);
}
