-- The tutorials of game 1, from the buttons that lead to them to the stars and back
go_home()
choose_game("找不同")
tap("GameReadyNode/Teach")
wait("Game1Teaching/Step1") wait_gone("LoadingPage")

local function hears(voice)
    for _, sound in ipairs(sounds()) do
        if sound.clip == voice then return true end
    end
    return false
end
local beside = { 310, -700 } -- no tile lies there

-- Level 1: on by itself when the sentence is over, or by a tap, which ends the sentence
wait(0.5)
expect(hears("Game1_1"))
picture("level1-step1.png")
wait("Step2", 5)
wait(0.5)
expect(hears("Game1_2"))
tap(beside)
wait("Step3") wait(0.6)
expect(not hears("Game1_2"))
tap(beside)
wait("Finger", 0.5)
expect(not hears("Game1_3"))
picture("level1-step3.png")
tap("Step3/Item")
wait("太棒了！")
wait(2)
tap("LibertyPnl/Next")
wait("GameListPanl", 8)

-- Level 2, from the running game: each sentence is heard to its end.
start_game(1, 2, 1)
wait("SingleGame1/Board/Tiles") wait_gone("LoadingPage")
wait(1)
tap("Row/Teach")
wait("Game1Teaching_1/Step1", 8) wait_gone("LoadingPage")
tap(beside)
wait(0.5)
expect_visible("Step1")
wait("Step1/Next", 5)
picture("level2-step1.png")
tap(beside)
wait("Step2")
for _ = 1, 2 do
    tap("Twins/First")
    wait(0.1)
    expect(hears("GameWrong"))
end
tap("Step2/Single")
wait(0.6)
expect(hears("Game1_2_2"))
picture("level2-step2.png")
tap(beside)
wait("Step2/Next", 5) wait(0.6)
tap(beside)
wait("Step3")
wait(function() return not hears("Game1_2_3") end, 5)
wait(0.1)
tap("Twins/Second")
expect(hears("GameWrong"))
tap("Step3/Single")
wait("太棒了！")
wait(2)
tap("LibertyPnl/Next") -- back into the game
wait("SingleGame1/Board/Tiles", 8)
expect_visible("找不同 Lv.2")
