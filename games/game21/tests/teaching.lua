-- The tutorial of game 21: one dish is cooked, the next one burns and is thrown away.
go_home()
choose_game("小厨房")
tap("GameReadyNode/Teach")
wait("Game21Teaching/Step1") wait_gone("LoadingPage")
local map = find("Game21Teaching").map
for step = 1, 5 do
    wait("Step" .. step, 10) wait(0.6)
    tap("Step" .. step .. "/Trigger") -- does not wait for the end of the sentence
    wait("Step" .. step .. "/Finger", 1)
    picture("step" .. step .. ".png")
    tap(map:Next())
end
wait("Step6", 4)
wait(3.2)
picture("step6.png")
wait("Step7", 5)
wait("Step7/Finger", 5)
picture("step7.png")
tap(map:Next())
wait("太棒了！", 5)
