-- The tutorial of game 30: the submarine eats three stars, in their order only.
go_home()
choose_game("潜艇吃星星")
tap("GameReadyNode/Teach")
wait("Game30Teaching/Step1") wait_gone("LoadingPage")
wait(0.8)
tap("Step1/Trigger") -- does not wait for the end of the sentence
wait("Step2", 1)
wait("Step3", 6)
wait("Step4", 6)
wait("Hand", 4)
wait(1.5)
picture("step4.png")
local sea = find("Game30MapManager")
sea.bombItemParent.isActive = false -- They would decide how this ends.
local function steer(star)
    wait(0.2)
    drag(sea.moveBg, sea.AllStarItmes[star], 0.5)
    wait(0.2)
end
if sea.Controller.index == 0 then steer(1) end
expect(sea.Controller.index > 0)
steer(2)
steer(3)
wait("太棒了！", 8)
