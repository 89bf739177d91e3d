-- Quiet stories and music: by the ways from home, with and without a network, and until the clock ends them
local function heard(track)
    for _, sound in ipairs(sounds()) do
        if sound.clip:find(track .. ".mp3", 1, true) then return true end
    end
end
local function leave()
    back()
    wait("确定退出？")
    wait(0.5)
    tap("确定")
    wait_gone("RestRootNode")
end

-- With what was heard last; at first it is moonlight.
go_home { device = "anna" }
expect(not heard("55010007"))
drag({ 0, -500 }, { 0, 600 }, 0.3)
wait(2)
tap("More/Listen")
wait("RestRootNode")
wait(function() return heard("55010007") end, 5)
wait(1)

-- Nobody hears it while the app is away; what was paused stays so.
local function leave_app()
    focus(false)
    wait(1)
    local isHeard = #sounds() > 0
    focus(true)
    wait(0.5)
    return isHeard
end
expect(not leave_app())
expect(heard("55010007"))
tap("Panel/Play")
expect(not leave_app())
expect(#sounds(), 0)

-- What breaks on its way is asked for again by the next tap.
trouble("CutAnswer", "file")
tap("Panel/Next")
wait("网络有点慢，请再点一次。", 3)
trouble()
wait(3)
tap("Panel/Play")
wait(function() return heard("55010008") end, 5)

-- Another one, by the list; the next one; back to where one was by the line
tap("Panel/List")
wait(0.6)
tap("小兔找月亮")
wait(function() return heard("55010001") end, 5)
wait_gone("Tracks", 1)
wait(1)
tap("Panel/Next")
wait(function() return heard("55010002") end, 5)
expect(not heard("55010001"))
wait(1)
drag("Seek/Track/Knob", { 0, -406 }, 0.3)
wait(0.5)
local half = find("Panel/Now").text
expect(half > "00:20", true)
tap("Panel/Play")
wait(2)
expect(find("Panel/Now").text <= half:sub(1, 4) .. "9")
drag("Seek/Track/Knob", { 419, -406 }, 0.3) -- Who looks for a place wants to hear it.
wait(function() return heard("55010003") end, 5)

-- By its picture; then the back key leaves one thing after the other.
tap("Player/Kinds")
wait(1)
tap("自然之音")
wait(0.3)
tap("微风")
wait(function() return heard("55010012") end, 5)
wait_gone("MEDITATION1/List", 1)
drag("Seek/Track/Knob", { 419, -406 }, 0.3) -- The last of its kind: who fell asleep to wind hears the sea, no story.
wait(function() return heard("55010009") end, 5)
tap("Player/Kinds")
wait(0.5)
back()
wait(0.5)
expect(not visible("MEDITATION1/List"))
leave()
wait(1)
expect(not heard("55010009"))

-- It was kept: without a network that one plays, and another one is refused.
network(false)
wait(2)
tap("More/Listen")
wait("AlertTip", 3)
wait(0.5)
tap("AlertTip/Panel/Sure")
wait("RestRootNode", 3)
wait(1)
tap("Panel/List")
wait(0.6)
tap("爱打哈欠的云")
wait(function() return heard("55010002") end, 5)
wait(0.5)
tap("Panel/List")
wait(0.6)
tap("静静的湖")
wait("无网络无法播放未缓存音乐", 2)
wait(3)
back()
wait(0.5)
network(true)
wait(1)

-- The clock
local clock = find("Meditation1").clock
clock:OnSetClock() -- It is closed.
expect(clock.IsStartClock, false)
tap("Top/Timer")
wait(1)
tap("开始")
wait(1)
expect(find("Top/Left/Time").text, "00:00:59")
tap("Panel/Next")
wait(1)
expect(leave_app(), true)
wait(50)
expect_visible("RestRootNode")
back() -- The child falls asleep over the question.
wait_gone("RestRootNode", 9)
wait(1)
expect(#sounds(), 0)
expect(not visible("确定退出？"))
tap { 0, 0 } -- It is dark until somebody touches the screen.
wait_gone("Night", 1)
expect(find("TrainPanl").isActive)

-- Where the network costs money, what has to come is asked for first.
go_home { device = "mobile", apps = { "MobileData" } }
drag({ 0, -500 }, { 0, 600 }, 0.3)
wait(2)
tap("More/Listen")
wait("RestRootNode")
wait(1)
tap("Panel/List")
wait(0.6)
tap("静静的湖")
wait(0.6)
tap("取消")
wait(0.6)
expect(not heard("55010005"))
tap("静静的湖")
wait(0.6)
tap("确定")
wait(function() return heard("55010005") end, 5)

-- What modules may ask of the room: the list ends after its last track, and its buttons hide and come back.
wait(1)
local player = find("MEDITATION1/Player").Meditation1
player:ChangeDateId(3)
wait(function() return heard("55010005") end, 5)
wait(2)
player:ChangeDateId(11)
wait(1)
expect(find("Panel/Now").text, "00:00")
expect(#sounds(), 0)
tap("Panel/Play")
wait(1)
expect(heard("55010005"))
player:SetOpShow()
expect(not visible("Top/Back"))
player:SetOpShow()
expect_visible("Top/Back")

-- A piece whose length nobody has told plays all the same, and is the first one among the pictures.
local row = '{"MapId": %d, "Data": "tivora_app/music/Rest/%d.mp3", "BiaoZhu": "60001002010", "MapName": "%s"}'
publish("uiresources/node/restrootnode/config/music1dataconfig",
    "[" .. row:format(55010002, 55010002, "One") .. "," .. row:format(55010001, 55010001, "Two") .. "]")
go_home {}
RestRootNode.Open(55010001, 1)
wait(5)
expect(heard("55010001"))
expect(find("Panel/Now").text, "00:00")
tap("Player/Kinds")
wait(1)
expect(find("MeditationItem").Select.isActive)
