-- The tutorial of game 20: it leads on by itself until the child has a ring to carry.
go_home()
choose_game("套圈塔")
tap("GameReadyNode/Teach")
wait("Game20Teaching/Step1") wait_gone("LoadingPage")
local function carry(ring, rod) drag(place_of(find(ring)), find("Rods/" .. rod), 0.3) end

wait("Step2", 8)
wait("Step3", 8)
wait("Finger", 1)
carry("Ring1", "Middle") -- allowed in the game, but not what was shown
wait("Finger", 1)
expect_visible("Step3")
carry("Ring2", "Right")
wait("Step4", 3) wait(0.6)
tap("Step4/Trigger") -- does not wait for the end of the sentence
wait("Step5", 1)
wait(0.5)
carry("Ring1", "Right")
wait("Crown", 1)
wait("太棒了！", 5)
