-- One ability after another way than the daily plan: today's games in their order, to the end, and once more tomorrow.
local finished = "今日已完成此能力训练，请明天再来哟"
local function choose(ability)
    tap("Switch/Abilities")
    wait_still()
    tap("Abilities/Panel/" .. ability)
    wait("MoreTrainNode")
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
        wait("GameReadyNode")
        wait_still()
    end
    tap("GameReadyNode/Play")
    wait_gone("GameReadyNode", 10)
    wait(function() return playing() and playing().isOpen end, 10)
    wait_still()
    if game == 1 then trouble("LostRequest", "REPORT_GAME_SETTLE_C2S") end
    end_play(3, false)
    wait("LibertyPnl") wait(2) -- The stars land first.
    tap("LibertyPnl/Next")
end
wait("GameItem", 10)
wait_still()
expect(count("已完成"), games)
tap("MoreTrainNode/Start")
wait(finished)
back()
wait_gone("AlertTip")
focus(false) -- The tablet lies there over night.
set_date("2026-03-04 09:00")
focus(true)
wait(function() return count("未开始") == games end)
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
