go_home()
choose_game("左右分家")
tap("GameReadyNode/Teach")
wait("Game2Teaching/Step1") wait_gone("LoadingPage")
wait(0.5)
picture("step1.png")
wait("Step2", 8)
wait(1)
picture("step2.png")
tap("Step2/Trigger") -- does not wait for the end of the sentence
wait("Step3")
tap("Step3/Right") -- nothing yet
wait(0.6)
expect(not visible("Step3/Guide"))
tap("Step3/Trigger")
wait("Step3/Guide", 0.5)
picture("step3.png")
tap("Step3/Left")
tap("Step3/Right") -- It is on its way.
wait_gone("Step3/Guide", 0.2)
wait("Step3/Guide", 3) -- It is back, and can be sent again.
tap("Step3/Right")
wait("太棒了！", 5)
