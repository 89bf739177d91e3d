/*
 * Lets Lua name C++ classes and call their static methods. Callable gathers methods and state in
 * Owners() and LuaDefault gathers defaults in AllDefaults(), which FillIn reads before a call. A
 * global that Lua lacks goes to GetClass, which makes a table for the class; a key missing there
 * goes to GetStatic, which makes a function around CallStatic. From there a call passes through
 * CallFreely, which may try it twice, to CallFromLua. Attempt::now tells the code beneath which
 * try is running. OpenClasses must be called on a Lua state before its scripts can name a class.
 */
#include "stage/Object.h"
#include "stage/lua/Lua.h"
#include <algorithm>
#include <cxxabi.h>
#include <fmt/format.h>
#include <ranges>
#include <typeindex>

// What belongs to a class and to none of its objects is a table in Lua, TipManager.OpenTip("AlertTip", "…"). It is made
// when somebody first says its name.

namespace {
struct Owner {
    ClassInfo info;
    std::vector<Method> methods;
};
}

static std::map<std::string, Owner, std::less<>>& Owners()
{
    // Made at the first call, so it is ready for static objects of other files, whichever of them
    // is constructed first.
    static std::map<std::string, Owner, std::less<>> owners;
    return owners;
}

static void AddMethod(std::string_view ownerName, const Method& method)
{
    const auto known = Owners().try_emplace(std::string(ownerName)).first;
    Owner& owner = known->second;
    owner.methods.push_back(method);
    // Name and methods are set after the insertion: push_back may move the methods to other
    // memory, while the key of a std::map stays where it is for as long as the entry lives.
    owner.info.name = known->first;
    owner.info.methods = owner.methods;
}

Callable::Callable(std::span<const Method> methods)
{
    for (Method method : methods) { // "Util::MathUtils::Lerp" is MathUtils.Lerp.
        const size_t end = method.name.rfind("::");
        // For "Util::MathUtils::Lerp" end is 15, so path is "Util::MathUtils" and the method's
        // name becomes "Lerp". The last colon of path is at 5, and what follows it is the owner,
        // "MathUtils". A path without a colon is taken whole, as npos + 1 is 0. The name itself
        // must contain "::".
        const std::string_view path = method.name.substr(0, end);
        method.name.remove_prefix(end + 2);
        AddMethod(path.substr(path.rfind(':') + 1), method);
    }
}

Callable::Callable(std::string_view owner, std::span<const Method> methods, std::span<const Field> state)
{
    for (const Method& method : methods)
        AddMethod(owner, method);
    // The entry exists because AddMethod made it, so at least one method must be known for this
    // owner by now.
    Owners().find(owner)->second.info.state = state;
}

const ClassInfo* Callable::Find(std::string_view owner)
{
    const auto found = Owners().find(owner);
    return found == Owners().end() ? nullptr : &found->second.info;
}

static void AddRecords(std::vector<std::string>& all, const std::string& way, std::span<const Field> fields)
{
    // With four dots, as in "A.b.c.d.e", the methods of e are already listed by the caller, but
    // its fields are not followed. Without this end a record that contains its own kind would
    // recurse for ever.
    if (std::ranges::count(way, '.') == 4) // A record may have lists of its own kind.
        return;
    for (const Field& field : fields) {
        std::string here = fmt::format("{}.{}", way, field.name);
        const Type* type = field.type;
        // Each level of list adds a pair of brackets, so a list of lists of records gives
        // "A.b[][]:Method".
        for (; type->kind == Type::List; type = type->item)
            here += "[]";
        if (type->kind != Type::Record)
            continue;
        for (const Method& method : type->methods())
            all.push_back(fmt::format("{}:{}", here, method.name));
        AddRecords(all, here, type->fields());
        AddRecords(all, here, type->state());
    }
}

std::vector<std::string> Callable::All()
{
    std::vector<std::string> all;
    const auto add = [&](const ClassInfo& info) {
        for (const Method& method : info.methods)
            all.push_back(fmt::format("{}{}{}", info.name, method.isStatic ? '.' : ':', method.name));
        AddRecords(all, std::string(info.name), info.fields);
        AddRecords(all, std::string(info.name), info.state);
    };
    for (const ClassInfo* info = ClassInfo::First(); info; info = info->next)
        add(*info);
    add(infoOf<Object>);
    for (const auto& [name, owner] : Owners())
        add(owner.info);
    std::ranges::copy(ModuleWords() | std::views::keys, std::back_inserter(all));
    // std::unique drops only equal neighbours, so the sorting has to come first.
    std::ranges::sort(all);
    all.erase(std::unique(all.begin(), all.end()), all.end());
    return all;
}

std::string ClassNameOf(const Thing& thing)
{
    if (const auto* component = dynamic_cast<const Component*>(&thing))
        return std::string(component->Info().name);
    int status = 0;
    // __cxa_demangle returns memory from malloc, hence free as the deleter. If it fails the
    // pointer is null and the name ends up empty.
    const std::unique_ptr<char, decltype(&free)> name(
        abi::__cxa_demangle(typeid(thing).name(), nullptr, nullptr, &status), free);
    const std::string_view whole = name ? name.get() : "";
    // The template arguments go first, since they may hold colons of their own:
    // "ui::List<ui::Item>" is cut to "ui::List" and then to "List". Looking for the last colon at
    // once would give "Item>".
    const std::string_view plain = whole.substr(0, whole.find('<'));
    return std::string(plain.substr(plain.rfind(':') + 1));
}

const ClassInfo& InfoOf(const Thing& thing)
{
    if (dynamic_cast<const Object*>(&thing))
        return infoOf<Object>;
    if (const auto* component = dynamic_cast<const Component*>(&thing))
        return component->Info();
    static const ClassInfo unknown { .name = "Thing" };
    static std::map<std::type_index, const ClassInfo*> plain;
    // A reference into the map, so the assignment in the condition below also stores the result
    // for the next thing of this type. A miss is stored as well: once a type has been answered
    // with unknown, a later registration no longer changes that.
    const ClassInfo*& info = plain[typeid(thing)];
    if (!info && !(info = Callable::Find(ClassNameOf(thing))))
        info = &unknown;
    return *info;
}

// ---- Arguments that are left out ----

using Defaults = std::map<int, std::variant<bool, double, const char*>>; // by their places

static std::map<std::string, Defaults, std::less<>>& AllDefaults()
{
    static std::map<std::string, Defaults, std::less<>> all;
    return all;
}

LuaDefault::LuaDefault(std::string_view method, int place, std::variant<bool, double, const char*> value)
{
    AllDefaults()[std::string(method)][place] = value;
}

static void FillIn(lua_State* lua, const ClassInfo& owner, const Method& method)
{
    // The key has a dot for methods of objects too, unlike the names in All(), so a LuaDefault
    // must be registered as "Owner.Method".
    const auto found = AllDefaults().find(fmt::format("{}.{}", owner.name, method.name));
    if (found == AllDefaults().end())
        return;
    // Place 1 of the stack holds the object or nil, so argument 2 lies at 3. In f(a, nil, c) the
    // top is 4 and the nil at 3 is replaced by the default; in f(a) the top is 2 and nothing is
    // pushed.
    for (const auto& [place, value] : found->second) {
        if (lua_gettop(lua) <= place || !lua_isnil(lua, place + 1)) // C++ itself fills in what is missing at the end.
            continue;
        std::visit([lua](const auto& one) { ToLua(lua, one); }, value);
        lua_replace(lua, place + 1);
    }
}

int CallFromLua(lua_State* lua, const ClassInfo& owner, const Method& method, Thing* self)
{
    OwnCall call(self, owner.name, method.name);
    try {
        FillIn(lua, owner, method);
        const int results = method.call(lua, self);
        if (results)
            call.Gave(lua);
        return results;
    } catch (const std::exception& error) {
        call.Threw(error);
        // Puts the method's name before the message but keeps the kind of the exception, because
        // CallFreely and CallAsOtherForm decide by that kind whether another try makes sense.
        ThrowAgain(error, fmt::format("{}{}{}: {}", owner.name, self ? ':' : '.', method.name, error.what()));
    }
}

void ThrowAgain(const std::exception& error, const std::string& text)
{
    // Miscount is asked for first, as what is caught as a Misfit may be a Miscount, and would lose
    // that if thrown on as a plain Misfit.
    if (dynamic_cast<const Miscount*>(&error))
        throw Miscount(text);
    if (dynamic_cast<const Misfit*>(&error))
        throw Misfit(text);
    throw std::runtime_error(text);
}

namespace {
// Attempts nest like the calls do: each remembers the one around it in outer and puts it back when
// it ends, also when an exception ends it.
struct Attempt { // to call something with the arguments that lie there
    explicit Attempt(lua_State* lua)
        : lua(lua)
        , outer(std::exchange(now, this))
    {
    }
    ~Attempt()
    {
        now = outer;
        luaL_unref(lua, LUA_REGISTRYINDEX, kept);
    }
    // Keeps a copy of the arguments in the registry, so that PutBack can restore them even after
    // their places on the stack were overwritten. The count is stored as "n" because the length of
    // a Lua table with nils in it is not reliable: (a, nil, c) must come back as 3.
    void BeFree()
    {
        isFree = true;
        const int arguments = lua_gettop(lua);
        lua_createtable(lua, arguments, 1);
        for (int i = 1; i <= arguments; ++i) {
            lua_pushvalue(lua, i);
            lua_rawseti(lua, -2, i);
        }
        lua_pushinteger(lua, arguments);
        lua_setfield(lua, -2, "n");
        kept = luaL_ref(lua, LUA_REGISTRYINDEX);
    }
    // Needs BeFree to have run, since it reads the table in kept. The table lies at place 1 while
    // the arguments are pushed above it, and its removal moves them down to 1 and up.
    void PutBack() const
    {
        lua_settop(lua, 0);
        lua_rawgeti(lua, LUA_REGISTRYINDEX, kept);
        lua_getfield(lua, 1, "n");
        const int arguments = int(lua_tointeger(lua, -1));
        lua_settop(lua, 1);
        luaL_checkstack(lua, arguments, nullptr);
        for (int i = 1; i <= arguments; ++i)
            lua_rawgeti(lua, 1, i);
        lua_remove(lua, 1);
    }
    static inline Attempt* now = nullptr;
    lua_State* const lua;
    Attempt* const outer;
    bool isFree = false;
    bool isNonsense = false; // Some of its forms would take so many, but not these.
    int kept = LUA_NOREF;
};
}

bool IsFree() { return Attempt::now && Attempt::now->isFree; }

// The first try is strict. Only a Miscount leads to the second, free one, and only if no form
// failed for another reason; other exceptions go straight to the caller.
int CallFreely(lua_State* lua, const std::function<int()>& call)
{
    Attempt attempt(lua);
    const int arguments = lua_gettop(lua);
    try {
        return call();
    } catch (const Miscount&) {
        if (attempt.isNonsense)
            throw;
    }
    lua_settop(lua, arguments);
    attempt.BeFree();
    return call();
}

void TryNextForm(lua_State* lua, int arguments, const Misfit& why)
{
    if (Attempt::now && !dynamic_cast<const Miscount*>(&why))
        Attempt::now->isNonsense = true;
    // Cutting the stack back is enough in a strict try; in a free one the arguments are laid out
    // again from the copy.
    IsFree() ? Attempt::now->PutBack() : lua_settop(lua, arguments);
}

int CallAsOtherForm(lua_State* lua, const std::function<int()>& call)
{
    Attempt form(lua);
    // A free try around this one makes it free too, with its own copy, as the arguments lying here
    // are not those of the outer call.
    if (form.outer && form.outer->isFree)
        form.BeFree();
    try {
        return call();
    } catch (const Misfit& misfit) {
        // Tells the outer attempt that some form failed by more than its count, so that CallFreely
        // does not try again in vain.
        if (form.outer && (form.isNonsense || !dynamic_cast<const Miscount*>(&misfit)))
            form.outer->isNonsense = true;
        throw;
    }
}

// ---- Classes ----

static const ClassInfo* FindClass(std::string_view name)
{
    if (name == infoOf<Object>.name)
        return &infoOf<Object>;
    const ClassInfo* component = ClassInfo::Find(name);
    return component ? component : Callable::Find(name);
}

static const Method* FindMethod(const ClassInfo& owner, std::string_view name)
{
    // The class itself is searched before its bases, so its method hides one of the same name
    // further up. Only if no class in the chain has it is MethodCalled asked for another name, and
    // the search starts again from owner.
    for (const ClassInfo* info = &owner; info; info = info->base)
        for (const Method& method : info->methods)
            if (method.name == name)
                return &method;
    const std::string_view called = MethodCalled(owner.name, name);
    return called.empty() ? nullptr : FindMethod(owner, called);
}

static int CallStatic(lua_State* lua)
{
    const auto& method = *static_cast<const Method*>(lua_touserdata(lua, lua_upvalueindex(1)));
    const auto& owner = *static_cast<const ClassInfo*>(lua_touserdata(lua, lua_upvalueindex(2)));
    lua_pushnil(lua); // Arguments begin at place 2, as those of an object's methods do.
    lua_insert(lua, 1);
    return Guarded(lua, [&] { return CallFreely(lua, [&] { return CallFromLua(lua, owner, method, nullptr); }); });
}

static int GetStatic(lua_State* lua)
{
    return Guarded(lua, [&] {
        const auto& owner = *static_cast<const ClassInfo*>(lua_touserdata(lua, lua_upvalueindex(1)));
        const std::string name = lua_type(lua, 2) == LUA_TSTRING ? lua_tostring(lua, 2) : "";
        const Method* method = FindMethod(owner, name);
        if (method && !method->isStatic)
            throw std::runtime_error(fmt::format("{1} is called as x:{1}() of a {0}", owner.name, name));
        if (!method) {
            std::string names;
            for (const ClassInfo* info = &owner; info; info = info->base)
                for (const Method& one : info->methods)
                    if (one.isStatic)
                        names += fmt::format("{}{}()", names.empty() ? "" : ", ", one.name);
            throw std::runtime_error(fmt::format("{} has no {}; it has {}", owner.name, name, names));
        }
        lua_pushlightuserdata(lua, const_cast<Method*>(method));
        // Lua gets bare pointers and owns neither, so both must outlive the state. A further
        // AddMethod for the same owner may move its methods, hence registration has to be over
        // before a script asks for one.
        lua_pushlightuserdata(lua, const_cast<ClassInfo*>(&owner));
        lua_pushcclosure(lua, CallStatic, 2);
        // Stores the function in the class's table, so that the next use finds it there without
        // __index. lua_rawset pops the copies and leaves the function on top as the result.
        lua_pushvalue(lua, 2);
        lua_pushvalue(lua, -2);
        lua_rawset(lua, 1);
        return 1;
    });
}

static int GetClass(lua_State* lua)
{
    // Without a result the global is simply nil, as an unknown name is in plain Lua.
    const ClassInfo* info = lua_type(lua, 2) == LUA_TSTRING ? FindClass(lua_tostring(lua, 2)) : nullptr;
    if (!info)
        return 0;
    lua_newtable(lua);
    lua_createtable(lua, 0, 1);
    lua_pushlightuserdata(lua, const_cast<ClassInfo*>(info));
    lua_pushcclosure(lua, GetStatic, 1);
    lua_setfield(lua, -2, "__index");
    lua_setmetatable(lua, -2);
    lua_pushvalue(lua, 2);
    lua_pushvalue(lua, -2);
    lua_rawset(lua, 1);
    return 1;
}

void OpenClasses(lua_State* lua)
{
    // __index is asked only for names that the globals lack, so a script's own variable hides a
    // class of the same name.
    lua_pushglobaltable(lua);
    lua_createtable(lua, 0, 1);
    lua_pushcfunction(lua, GetClass);
    lua_setfield(lua, -2, "__index");
    lua_setmetatable(lua, -2);
    lua_pop(lua, 1);
}

Thing* LifeOf(lua_State* lua) { return &HomeOf(lua).orders; }
