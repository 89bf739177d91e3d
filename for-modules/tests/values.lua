-- What a module hands over arrives as what it is, and what it begins or hears can be ended by it.
go_home { device = "anna" }
start_game(7, 1, 1)
wait(function() return playing() and playing().isOpen end, 20)
local node = find("Game7Node").object

-- The app's own lists are lists, and can be changed where they stand.
local given = find("Game7GamePnl").Controller.inputNum
local first, count = given[1], #given
expect(Enumerable.IndexOf(given, first), 0)
expect(#Json.Parse(Json.Write(given)), count)
expect(Enumerable.Insert(given, 0, 7), given)
expect(given[1] == 7 and given[2] == first and #given == count + 1)
expect(Json.Write { Json.Parse("[]"), {} }, "[[],{}]")

-- An animation's own tracks, and the end of one of them
local star = Object.New("Star", node):Add("CommonAnimationNew")
star.scale = true
star.scaleAnimationList = { { scaleList = { { 1, 1, 1 }, { 2, 2, 2 } }, playTime = 0.1 },
    { scaleList = { { 2, 2, 2 }, { 3, 3, 3 } }, playTime = 0.1 } }
local told = ""
star.scaleAnimationList[1]:endAction(function() told = told .. "nobody " end)
star.scaleAnimationList[1].endAction = function() told = told .. "first " end
star:lastEndAction(function() told = told .. "last " end)
star:lastEndAction(nil) -- nobody
star:PlayAllByAnimationType(star.scaleAnimationList)
wait(0.5)
star:PlayOneByAnimation(star.scaleAnimationList[2])
wait(0.5)
expect(told, "first last last ")
expect(star.object.scale.x, 3)

-- A record may be its values in their order.
expect(LineSegment.Intersection({ { 0, 0 }, { 4, 4 } }, { A = { 0, 4 }, B = { 4, 0 } }).x, 2)

-- Who writes a timer's field is as who calls its method.
local timer = Object.New("Timer", node):Add("EngineTimer")
local times = ""
timer.TimeChanged = function(_, _, time) times = times .. time .. " " end
timer.to = 3
timer.time = 9
timer.progress = 0.5
timer:SetTo("Modify", 1)
expect(times, "3.0 1.5 1.0 ")

-- Only the one that was begun, or heard, ends.
local heard = ""
local function hear(word) return function() heard = heard .. word end end
local one, other = hear("one "), hear("other ")
Routine.Stop(UIUtils.DelayExecuteAction(0.1, one))
UIUtils.DelayExecuteAction(0.1, other)
wait(0.3)
expect(heard, "other ")
MessageDispatcher.AddListener0(node, "News", one)
MessageDispatcher.AddListener0(node, "News", other)
MessageDispatcher.RemoveListener0(node, "News", other)
MessageDispatcher.Broadcast("News")
expect(heard, "other one ")
MessageDispatcher.AddListener0("Rained", hear("wet ")) -- without an object
MessageDispatcher.Broadcast("Rained")
MessageDispatcher.RemoveListener0("Rained")
MessageDispatcher.Broadcast("Rained")
expect(heard, "other one wet ")
MessageDispatcher.AddListener2(node, "Things", function(thing, row) heard = { thing, row.x } end)
MessageDispatcher.Broadcast("Things", node, { x = 5 })
expect(heard[1] == node and heard[2], 5)

-- A sound is its name, unless that finds another one: a game's word. What there is not is nil.
expect(BundleManager.GetAudioClip("Box", "Sound", "CommonResources"), "Box")
expect(type(BundleManager.GetAudioClip("box", "Sound", "Game/SingleGame/SingleGame36")), "userdata")
MiscUtils.DownloadImage("", function(picture) heard = picture == nil end)
expect(heard, true)

local ran = 0 -- beside the app, but not beside the module
for _ = 1, 40 do Loom.RunAsync(function() ran = ran + 1 end) end
expect(ran, 0)
wait(0.1)
expect(ran, 40)

for _, call in ipairs {
    { "source", function() Enumerable.Shuffle() end },
    { "predicate", function() Enumerable.Most { 1 } end },
    { "wants an object, not a function", function() MiscUtils.SendHttpGetRequest(print, "a", nil, nil, 3) end },
} do
    local isFine, why = pcall(call[2])
    expect(not isFine and why:find(call[1], 1, true) ~= nil)
end
