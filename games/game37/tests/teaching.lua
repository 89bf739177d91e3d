-- The tutorial of game 37, with a phone in the hand: the ball rolls home when it was told how.
go_home()
choose_game("滚球迷宫")
tilt { 0, 0, -1 }
tap("GameReadyNode/Teach")
wait("Game37Teaching/Step1") wait_gone("LoadingPage")
wait(1)
picture("home.png")
tap("Step1/Trigger") -- It ends the sentence.
wait("Step2", 1)
expect_visible("Tray")
local ball = find("Ball")
local from = place(ball).x
tilt { 0.5, 0, -0.9 }
wait(1.5)
picture("tilted.png")
expect(place(ball).x, from) -- It listens to the end.
wait(function() return place(ball).x > from + 50 end, 15)
wait("太棒了！", 20)
