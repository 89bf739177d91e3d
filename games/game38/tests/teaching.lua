go_home()
choose_game("购物清单")
tap("GameReadyNode/Teach")
wait("Game38Teaching/Step1") wait_gone("LoadingPage")
wait(1) picture("step1.png")
tap { 0, 0 }
wait("Step2")
local stall = find("Game38Board")
wait("Hand", 9) picture("step2.png") -- all has been said
tap(stall.items[1]) -- which nobody asked for
tap(stall.items[5])
wait(0.5)
tap(stall.items[5])
wait("Step3", 3) wait(0.5)
tap { 0, 0 }
wait("Hand") wait(0.3) picture("step3.png")
tap("Two/A/Plus") tap(stall.items[1]) -- Who taps everything gets there, too.
wait(0.5)
tap("Two/A/Minus")
wait("Step4", 2) wait(0.3)
tap { 0, 0 }
wait("Hand") picture("step4.png")
tap("Done")
wait("太棒了！", 12)
