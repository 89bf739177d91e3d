go_home()
choose_game("找单词")
tap("GameReadyNode/Teach")
wait("Game32Teaching/Step1") wait_gone("LoadingPage")
wait(1) picture("step1.png")
tap { 0, 0 }
wait("Step2") wait(1.8) picture("step2.png")

local board = find("Game32Board") or find("Board").Game32Board
local function trace(...)
    local way = {}
    for i, cell in ipairs { ... } do way[i] = place_of(board.items[cell + 1]) end
    press(way[1])
    for i = 2, #way do move(way[i], 0.15) end
    return way
end
trace(1) -- begins at once
wait("Step3", 1)
lift()
wait(0.5) picture("step3.png")
trace(1, 2, 5) lift() -- not the word
wait(0.3) expect_visible("Step3")
trace(6, 7, 4, 1) lift() -- from its end
wait(2) expect_visible("Step3")
trace(1, 4, 7, 6) lift()
wait("Step4", 4) wait(0.5)
tap { 0, 0 }
wait("Hand") wait(0.3) picture("step4.png")
trace(2, 5, 8) lift()
wait("太棒了！", 5)
