-- The tutorial of game 14: around a barrier, and back for a coin.
go_home()
choose_game("双车道")
tap("GameReadyNode/Teach")
wait("Game14Teaching/Step1") wait_gone("LoadingPage")
local car = find("Cars/One")
wait("Step2", 6)
expect(car.Game14Car.lane, 1)
wait("Step2/Strip", 8)
wait(1)
picture("asked.png")
tap("Step2/Trigger") -- does not wait for the end of the sentence
wait("Step2/Finger", 0.5)
picture("barrier.png")
tap { -200, -200 }
wait(0.05)
tap { -200, -200 } -- A second tap does nothing.
wait("Step3", 3)
expect(car.Game14Car.lane, 0)
wait("Step3/Strip", 10)
wait("Step3/Finger", 6)
picture("coin.png")
tap { 200, -200 }
wait(function() return visible("Cars/One/Stars") end, 8)
expect(car.Game14Car.lane, 1)
wait("太棒了！", 5)
