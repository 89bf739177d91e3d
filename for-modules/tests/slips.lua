-- The commonest slips of a module: the log names the line of each, and the child plays on.
publish("commonresources/hotfix", signed [[
local NodeManagerHotFix = class("NodeManagerHotFix")
function NodeManagerHotFix.OpenNode(...) NodeManager.OpenNode(...) end
local MainPageHotFix = class("MainPageHotFix")
function MainPageHotFix:Open() self.instance:Open() while true do pcall(error) end end
function MainPageHotFix:Opne() end
local MyPanlHotFix = class("MyPanlHotFix")
function MyPanlHotFix:ChangeDataBtnClick()
    self.instance:ChangeDataBtnClick()
    NodeManager.GetNode("PersonalDataNode").closeAction = function() Nobody.Knows(self) end
end
local ParentsVerifyNodeHotFix = class("ParentsVerifyNodeHotFix")
function ParentsVerifyNodeHotFix:Open() self.instance:Open() self.instance.closeAction = function() Nobody.Knows(self) end end
for _, game in ipairs { "Game12", "Game31", "Game38" } do
    local GameHotFix = class(game .. "NodeHotFix")
    function GameHotFix:PlaySceneAnimation(isEnter, isSuccess, done) self.instance:PlaySceneAnimation(isEnter, isSuccess) end
end
]])
local function despite(deed, ...) -- A slip that is told ends the script's word, and not what the child does.
    repeat
        local isFine, why = pcall(deed, ...)
        assert(isFine or tostring(why):find("the app failed"), why)
    until isFine or deed == tap
end
for _, step in ipairs { { wait, "Consent" }, { tap, "Consent/Sure" }, { wait, "Guest" }, { tap, "Agreement/Box" }, { tap, "Guest" },
    { wait, "TrainPanl" }, { wait_gone, "LoginNode" }, { wait, 1 }, { tap, "Tabs/MyPanl" }, { wait, 1 },
    { tap, "Child/Data" }, { wait, "PersonalDataNode" }, { wait, 1 }, { back }, { wait_gone, "PersonalDataNode" }, { wait, 1 },
    { tap, "Settings/Parents" }, { wait, "ParentsVerifyNode/Ring" }, { wait_still }, { turn_ring }, { wait, "ParentsControlNode/View" } } do
    if step[1] == wait and step[2] == "Consent" then start { device = "anna" } end
    despite(table.unpack(step))
end
for _, game in ipairs { 12, 31, 38 } do -- They came to a halt without what follows their entrance.
    despite(start_game, game, 1, 1)
    despite(wait, function() return playing() and playing().isOpen end, 30)
end
local told = table.concat(log(), "\n")
for _, slip in ipairs { "module:2: the replaced NodeManager::OpenNode returns nothing", "module:4: this never ends",
    "module:5: MainPageHotFix:Opne replaces nothing; is Open meant?", "module:9: ", "module:12: ",
    "PlaySceneAnimation: its argument 3 is missing" } do
    expect(told:find(slip, 1, true) and slip, slip)
end
