-- A module that calls what it replaces, and does nothing else, changes nothing: home and a few games go on as ever.
local module, classes = {}, {}
for _, file in ipairs {
    "framework/Node", "framework/NodeManager", "framework/AudioManager", "framework/CommonConfigManager", "framework/TipManager",
    "pages/home/MainPage", "pages/home/TrainPanl", "pages/home/GameListPanl", "games/framework/GameReadyNode",
    "games/framework/SingleGameManager", "games/framework/SingleGameRootNode", "games/framework/SingleGameBase",
    "games/framework/GameCommonPnl", "games/framework/GameSettleNode", "games/framework/LibertyPnl",
    "games/game9/Game9Node", "games/game16/Game16Node", "games/game16/Game16Pass",
} do
    local methods = "([%w_]+)::([%w_]+)(%b())[ const]*\n{\n +HOTFIX([_A-Z]*)%("
    for class, name, parameters, kind in project_file(file .. ".cpp"):gmatch(methods) do
        parameters = parameters:sub(2, -2):gsub("%b<>", "")
        local given, count = {}, parameters == "" and 0 or select(2, parameters:gsub(",", "")) + 1
        for i = 1, count do given[i] = "p" .. i end
        local dot, own = ":", "self.instance:"
        if kind == "_STATIC" then dot, own = ".", class .. "." end
        if not classes[class] then module[#module + 1] = ("local %sHotFix = class('%sHotFix')"):format(class, class) end
        classes[class] = true
        given = table.concat(given, ", ")
        module[#module + 1] = ("function %sHotFix%s%s(%s) return %s%s(%s) end"):format(class, dot, name, given, own, name, given)
    end
end
expect(#module > 200)
publish("commonresources/hotfix", signed(table.concat(module, "\n")))
local from_start = go_home
function go_home(options) from_start(options or {}) end -- each on a device of its own
for _, test in ipairs { "pages/home/tests/home.lua", "games/game9/tests/play.lua", "games/game16/tests/play.lua" } do
    assert(load(project_file(test), "=" .. test))()
end
