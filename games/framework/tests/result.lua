-- What a child sees after a game, and what the server hears of it
local level = '{"Level":"1"'
for _, column in ipairs { "PassRound", "GameTime", "ErrorTimes", "Teach", "TargetScore", "SurplusTimeAddScore",
    "SurplusErrorToScore", "FailSwitch", "ClickRightScore", "ClickWrongScore" } do
    level = level .. ',"' .. column .. '":"1"'
end
publish("game/singlegame/singlegame1/config/game1_1config", "[" .. string.rep(level .. "},", 7) .. level .. "}]")
go_home()

local FREE, TASK, TEST = 1, 2, 4
local function last_report()
    local all, last = requests(), nil
    for _, one in ipairs(all) do
        if one:find("REPORT_GAME_SETTLE_C2S", 1, true) then last = one end
    end
    return last
end
local function play(level, mode, stars, isTutorial)
    begin_play(1, level, mode)
    wait(0.5)
    end_play(stars, isTutorial or false)
end
local function leave()
    back()
    wait_gone("GameSettleNode")
end

-- Stars, a cheer, and one coin after the other
local coins = 0
for _, case in ipairs {
    { level = 3, mode = FREE, stars = 3, title = "太棒了！", next = "继续", coins = 5, counts = true },
    { level = 4, mode = FREE, stars = 1, title = "继续加油，你能行！", next = "继续", coins = 1, counts = true },
    { level = 8, mode = FREE, stars = 2, title = "真不错！", next = "退出训练", coins = 3 },
    { level = 3, mode = FREE, stars = 0, title = "差一点点，再试一次吧！", next = "退出训练", coins = 0 },
    { level = 3, mode = TASK, stars = 2, title = "真不错！", next = "查看训练成绩", coins = 3, counts = true },
    { level = 3, mode = TEST, stars = 2, title = "真不错！", next = "继续", coins = 3, counts = true },
} do
    play(case.level, case.mode, case.stars)
    wait("LibertyPnl")
    wait(1.5)
    expect_visible(case.title)
    expect(count("Stars/First") + count("Stars/Second") + count("Stars/Third"), case.stars)
    expect(find("Next/Words/Word").text, case.next)
    expect(visible("Next/Words/Left"), case.counts or false)
    expect(visible("LibertyPnl/Success"), case.stars > 0 and case.mode ~= TEST)
    wait(3.3)
    coins = coins + case.coins
    expect(visible("LibertyPnl/Gold"), case.coins > 0)
    if case.coins > 0 then expect(find("Gold/Number").text, tostring(coins)) end
    leave()
end

-- Who still taps on the game first sees how it went.
for _, stars in ipairs { 0, 3 } do
    wait_gone("LoadingPage")
    play(3, FREE, stars)
    wait("LibertyPnl")
    for _ = 1, 4 do
        press(place("LibertyPnl/Next")) wait(0.1)
        lift() wait(0.1)
    end
    expect_visible("LibertyPnl")
    leave()
end

-- On by itself after five seconds, or by a tap
local function starts(level)
    local times = 0
    for _, one in ipairs(requests()) do
        if one:find('"requestStartGame":{.*"gameLevel":' .. level) then times = times + 1 end
    end
    return times
end
local function goes_on(level, deed)
    play(3, FREE, 3)
    wait("LibertyPnl")
    local before = starts(level)
    deed(before)
    expect(starts(level), before + 1)
    wait("SingleGame1", 5)
    wait_gone("LoadingPage")
    change_page("MainPage", false, false)
    wait("MainPage")
    wait_gone("LoadingPage")
end
goes_on(4, function(before)
    wait(4.5)
    expect(starts(4), before)
    wait(1)
end)
goes_on(4, function() wait(2) tap("LibertyPnl/Next") wait(1) end)
goes_on(3, function() wait(2) tap("LibertyPnl/Again") wait(1) end)

-- Without a network the child sees all but the coins, and the server hears of it later.
begin_play(1, 5, FREE)
wait(0.5)
network(false)
end_play(2, false)
wait("LibertyPnl")
back() -- closes the alert alone
wait(2)
expect(not visible("AlertTip"))
expect(not visible("LibertyPnl/Gold"))
expect_visible("Stars/Second")
leave()
network(true)
find("MainPage").MainPage:UploadOfflineData()
wait(1)
expect(last_report():find('"gameLevel":5', 1, true) ~= nil)

-- An answer that takes long brings its coins to the result that is already there.
begin_play(1, 8, FREE) -- the last level: It does not go on by itself.
wait(0.5)
trouble("Late", "REPORT_GAME_SETTLE_C2S", 1)
end_play(2, false)
wait(0.1)
expect_visible("LibertyPnl")
expect(not visible("LibertyPnl/Gold"))
wait("LibertyPnl/Gold", 6)
leave()

-- After the tutorial of a task's game there is only the way to the game itself.
play(7, FREE, 3, true)
wait("TaskTeachingPnl")
wait(1)
expect(last_report():find('"isTeach":true', 1, true) ~= nil)
tap("TaskTeachingPnl/Body/Go")
wait_gone("GameSettleNode")

-- In a task it goes on with the next game.
begin_play(1, 3, TASK, 1)
wait(0.5)
end_play(3, false)
wait("LibertyPnl")
wait(2)
expect(find("Next/Words/Word").text, "继续")
tap("LibertyPnl/Next")
wait("GameReadyNode")
