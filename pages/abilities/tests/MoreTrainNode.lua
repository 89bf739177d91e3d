-- One ability after another way than the daily plan: today's games in their order, to the end, and once more tomorrow.
local finished = "今日已完成此能力训练，请明天再来哟"
local function choose(ability)
    tap("Switch/Abilities")
    wait_still()
    tap("Abilities/Panel/" .. ability)
    wait("MoreTrainNode")
end
local function begin()
    wait("GameReadyNode")
    wait_still()
    tap("GameReadyNode/Play")
    wait_gone("GameReadyNode", 10)
    wait(function() return playing() and playing().isOpen end, 20)
    wait_still()
end
local function win()
    end_play(3, false)
    wait("LibertyPnl") wait(2) -- The stars land first.
    tap("LibertyPnl/Next")
end
local function sleep_until(date) -- The tablet lies there over night.
    focus(false)
    set_date(date)
    ServerTimeManager.RequestServerTime() wait(0.5) -- Its clock has gone on, too.
    focus(true)
end

go_home()
choose("Thinking")
wait("GameItem")
local games = count("GameItem")
expect(games >= 3) -- A single game fills three places.
tap("Top/Help")
wait("练到的本领")
wait_still()
back()
wait_gone("练到的本领")
expect_visible("MoreTrainNode")

tap("未开始")
wait("点击下面的开始按钮，按顺序训练吧")
wait_gone("SimpleTip")
tap("MoreTrainNode/Start")
for game = 1, games do
    wait("GameReadyNode")
    wait_still()
    if game == 2 then -- A child that goes home in between finds the first one done, also before the server has heard it.
        back()
        wait("GameItem", 10)
        wait_still()
        expect(count("已完成"), 1)
        trouble()
        wait(10)
        expect(count("GameItem"), games)
        expect(count("已完成"), 1)
        tap("MoreTrainNode/Start")
    end
    begin()
    if game == 1 then trouble("LostRequest", "REPORT_GAME_SETTLE_C2S") end
    win()
end
wait("GameItem", 10)
wait_still()
expect(count("已完成"), games)
tap("MoreTrainNode/Start")
wait(finished)
back()
wait_gone("AlertTip")
sleep_until("2026-03-04 09:00")
wait(function() return count("未开始") == games end)

-- Left in the middle, in a game or before one, it goes on in the morning with that day's games.
tap("MoreTrainNode/Start")
begin()
sleep_until("2026-03-05 09:00")
win()
wait("GameItem", 10) wait_still()
expect(count("未开始"), games)
tap("MoreTrainNode/Start")
begin() win()
wait("GameReadyNode") wait_still()
sleep_until("2026-03-06 09:00")
tap("GameReadyNode/Play")
wait("GameItem", 10) wait_still()
tap("MoreTrainNode/Start")
begin() win()
wait("GameReadyNode") wait_still() back()
wait("GameItem", 10) wait_still()
expect(count("已完成"), 1)
back()
wait_gone("MoreTrainNode")

-- The list comes late: the screen asks until it has it, and never starts a game of another ability.
trouble("LostRequest", "REQUEST_TASK_GAMES_C2S", 4)
choose("Observation")
wait_still()
tap("MoreTrainNode/Start")
wait("网络有点慢，请再点一次。")
expect(not visible("GameReadyNode"))
wait("GameItem", 15)
back()
wait_gone("MoreTrainNode")

network(false)
tap("Abilities/Panel/Thinking")
wait("这里需要联网才能用哦。")
expect(not visible("MoreTrainNode"))
