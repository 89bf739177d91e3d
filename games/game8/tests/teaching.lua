-- The tutorial of game 8: the hand shows each pipe until the child goes on, and then the child draws it.
go_home()
choose_game("连小灯")
tap("GameReadyNode/Teach")
wait("Game8Teaching/Step1") wait_gone("LoadingPage")

local function tile(number) return "Tiles/tile" .. number end
local function draw(way)
    press(tile(way[1]))
    for i = 2, #way do move(tile(way[i]), 0.1) end
    lift()
end
local function shine() -- how many tiles have a pipe
    return count("Ways/End") + count("Ways/Straight") + count("Ways/Bend")
end

tap("Step1/Anywhere") -- Not yet: it has not been seen.
wait(3)
picture("step1.png")
expect_visible("Step1")
wait(4)
tap("Step1/Anywhere")
wait("Step2")
wait("MissedEffect", 16) -- Who does nothing is shown where to begin.
draw { 7, 4, 5, 8 } -- not the way
expect(shine(), 0)
draw { 7, 8 }
expect(shine(), 2)
draw { 8, 9, 6 } -- in two goes
expect(shine(), 4)
wait(0.1)
picture("step2.png")
wait("Step3", 4)
wait(0.5)
picture("step3.png")
wait("Step4", 8)
wait(6)
picture("step4.png")
tap("Step4/Next")
wait("Step5")
draw { 1, 2, 3 } -- the short way is not the right one here
expect(shine(), 4)
draw { 1, 4, 5, 2, 3 }
expect(shine(), 9)
wait("Step5/Tick", 2)
wait(0.3)
picture("step5.png")
wait("太棒了！", 5)
wait(2)
tap("LibertyPnl/Next")
wait("GameListPanl", 8)
