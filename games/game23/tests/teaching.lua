go_home()
choose_game("照样连线")
tap("GameReadyNode/Teach")
wait("Game23Teaching/Step1") wait_gone("LoadingPage")
wait(1) picture("step1.png")
tap { 0, -262 } -- also on the figure
wait("Step2", 0.5) wait(1.3) picture("step2.png")
wait("Step3", 8) -- by itself, when all is said and shown
wait(0.5) picture("step3.png")
local board = find("Checker").Game23Board
drag(place_of(board.points[2]), place_of(board.cells[4]), 0.5) -- not there
wait(0.5)
expect_visible("Step3")
drag(place_of(board.points[2]), place_of(board.cells[2]), 0.5)
wait("Step4", 3) wait(0.3)
tap { 0, 0 }
wait("UndoHand") wait(0.3) picture("step4.png")
tap("Undo")
wait("太棒了！", 5)
