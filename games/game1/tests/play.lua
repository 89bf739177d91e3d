-- Game 1 from the home page to its result: right at once, and with mistakes
start { device = "anna" }
wait("Consent") tap("Consent/Sure")
wait("Guest") tap("Agreement/Box") tap("Guest")
wait("TrainPanl")
wait(function() return not visible("LoginNode") end)
wait(1)
tap("Tabs/GameListPanl")
wait(1)
tap("找不同")
wait("GameReadyNode/Play")
wait(0.5)

-- Answers as a child does; `mistakes` of them wrong
local function play(mistakes)
    while true do
        wait(function() return visible("GameSettleNode") or (visible("Game1Node") and find("Game1Node").Interactable) end, 10)
        if visible("GameSettleNode") then return end
        local kind = mistakes > 0 and "NonAnswer" or "Answer"
        mistakes = mistakes - 1
        for _, one in ipairs(find_all("Game1Item")) do
            if one.ItemType == kind then tap(one) break end
        end
        wait(0.1)
        if visible("GameSettleNode") then return end
    end
end

tap("GameReadyNode/Play")
wait("SingleGame1/Board/Tiles") wait_gone("LoadingPage")
play(0)
wait("太棒了！")
expect(sent("REPORT_GAME_SETTLE_C2S"), 1)
wait(3)
tap("LibertyPnl/Next") -- the second level
wait_gone("GameSettleNode", 5)
wait("SingleGame1/Board/Tiles") wait_gone("LoadingPage")
expect_visible("找不同 Lv.2")
play(5)
wait("继续加油，你能行！")
wait(3)

-- Back in the list, the stars are there.
back()
wait("GameListPanl", 5)
wait("2/20")

-- Every further level leads to its result: for a child who is always right, and for one who is wrong half the time.
for level = 3, 20 do
    for _, mistakes in ipairs { 0, 6 } do
        start_game(1, level, 1)
        wait("SingleGame1/Board/Tiles", 10) wait_gone("LoadingPage")
        play(mistakes)
        wait("LibertyPnl", 5)
    end
end
