-- The tutorial of game 28: an ostrich and a monkey go back to their cabins.
go_home()
choose_game("记忆摩天轮")
tap("GameReadyNode/Teach")
wait("Game28Teaching/Step1") wait_gone("LoadingPage")
wait(1.5)
picture("step1.png")
tap("Step1/Trigger") -- does not wait for the end of the sentence
wait("Step2", 1)
wait("Hand", 4)
wait(1.6)
picture("step2.png")
local wheel = find("Game28FerrisWheel")
tap(wheel.OtherItems[1]) -- It is not sent there by a tap.
wait(0.6)
expect(wheel.Controller.current, 0)
press(wheel.CenterItem)
wait(0.1)
expect(not visible("Hand")) -- It knows now.
lift()
wait(0.4)
drag(wheel.CenterItem, wheel.OtherItems[2], 0.3) -- the monkey's
wait(0.4)
expect(wheel.Controller.current, 0)
drag(wheel.CenterItem, { 0, -800 }, 0.3) -- nowhere
wait(0.4)
drag(wheel.CenterItem, wheel.OtherItems[1], 0.3)
wait("Step3", 2)
wait(1)
drag(wheel.CenterItem, wheel.OtherItems[2], 0.3)
wait("Step4", 2)
wait(1)
picture("won.png")
wait("太棒了！", 5)
