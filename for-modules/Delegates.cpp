#include "for-modules/LuaValue.h"
#include "stage/HotFix.h"
#include "stage/lua/Lua.h"

// Handlers of events that can be taken away again:
//
//     DelegateManager.AddDelegate(user, "usergoldChange", function(gold) self:ShowGold(gold) end)
//     DelegateManager.AddDelegate(GameListMeditationGroup, "refreshCacheStatu", heard)          -- static
//
// The same function, written at the same place, comes in place of its earlier self, unless deleteExit is false. So a
// screen that is opened anew hears each change once, though the user outlives all screens.
static constexpr char manager[] = R"(
local subscribed = setmetatable({}, { __mode = "k" }) -- by whose events they are: Tell keeps them

local function PlaceOf(handler)
    local written = type(handler) == "function" and debug.getinfo(handler, "S")
    if not written or written.what == "C" then return handler end
    return ("%s:%d-%d"):format(written.source, written.linedefined, written.lastlinedefined)
end

local function Handlers(of, event)
    subscribed[of] = subscribed[of] or {}
    local handlers = subscribed[of][event]
    if handlers then return handlers end
    handlers = {}
    subscribed[of][event] = handlers
    local function Tell(...)
        for _, handler in ipairs { table.unpack(handlers) } do -- They may come and go meanwhile.
            local isFine, mistake = pcall(handler, ...)
            if not isFine then Log(("%s of %s: %s"):format(event, of, mistake)) end
        end
    end
    if type(of) == "table" then of[event](Tell) else of[event](of, Tell) end
    return handlers
end

return function(of, event, handler, isAdded, deleteExit)
    local handlers = Handlers(of, event)
    for i = #handlers, 1, -1 do
        if deleteExit ~= false and PlaceOf(handlers[i]) == PlaceOf(handler) then table.remove(handlers, i) end
    end
    if isAdded then handlers[#handlers + 1] = handler end
end
)";

static void MakeManager(lua_State* lua) // once for each script
{
    LuaCall made(lua);
    if (lua_rawgetp(lua, LUA_REGISTRYINDEX, manager) != LUA_TNIL)
        return;
    lua_pop(lua, 1);
    luaL_loadbufferx(lua, manager, sizeof(manager) - 1, "=DelegateManager", "t");
    made.Run();
    lua_rawsetp(lua, LUA_REGISTRYINDEX, manager);
}

static void Change(LuaValue of, std::string event, LuaValue handler, bool isAdded, std::optional<bool> deleteExit)
{
    if (!of.kept || !handler.kept)
        throw std::invalid_argument("wants whose event it is, its name, and a function");
    LuaCall call(HomeOf(handler.kept->Home()).state);
    MakeManager(call.lua);
    lua_rawgetp(call.lua, LUA_REGISTRYINDEX, manager);
    ToLua(call.lua, of), ToLua(call.lua, event), ToLua(call.lua, handler);
    ToLua(call.lua, isAdded), ToLua(call.lua, deleteExit);
    call.Run();
}

static const HotModule::Word words[] = {
    { "DelegateManager.AddDelegate",
        [](LuaValue of, std::string event, LuaValue handler, std::optional<bool> deleteExit) {
            Change(of, event, handler, true, deleteExit);
        } },
    { "DelegateManager.RemoveDelegate",
        [](LuaValue of, std::string event, LuaValue handler) { Change(of, event, handler, false, {}); } },
};
