-- The tutorial of game 22: a path past three sleeping bombs
go_home()
choose_game("转转避雷")
tap("GameReadyNode/Teach")
wait("Game22Teaching/Step1") wait_gone("LoadingPage")
wait("Bomb", 3)
wait(0.3)
picture("step1.png")
wait("Step3", 9) wait(0.6) -- The board of a beginner does not turn.
expect(find("Board/Turning").angles.z, 0)
tap("Step3/Trigger") -- does not wait for the end of the sentence
wait("Step4", 1)
wait("Hand", 6)
wait(2)
picture("step4.png")
local cells = find("Game22MapManager").nowItems
draw({ cells[1], cells[2], cells[5] }, 3000) -- lets go, and the hand shows it again
wait("Hand", 1)
draw({ cells[1], cells[2], cells[3], cells[6], cells[9] }, 3000)
wait(0.5)
picture("wrong.png")
wait("Hand", 3)
draw({ cells[1], cells[4], cells[7], cells[8], cells[9] }, 3000)
wait(0.8)
picture("won.png")
wait("太棒了！", 5)

go_home { device = "new" }
enter_level(22, 15) -- Here it does.
tap("Row/Teach")
wait("Game22Teaching/Step2", 10)
wait("Step3", 12)
picture("turned.png")
