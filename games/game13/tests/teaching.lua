-- The tutorial of game 13: a star hides, is found, and is found again when the board has turned.
go_home()
choose_game("翻转记忆")
tap("GameReadyNode/Teach")
wait("Game13Teaching/Step1") wait_gone("LoadingPage")
local function card(is_right) return those("Game13Item", function(one) return one.isTarget == is_right end)()[1] end

wait(1.6)
picture("step1.png")
wait("Step2", 8) wait(0.6)
tap("Step2/Trigger") -- does not wait for the end of the sentence
wait("Step2/Finger", 0.5)
picture("step2.png")
tap(card(false))
wait(1)
tap(card(true))
wait("Step3", 3)
wait(2)
tap("Step3/Trigger")
picture("step3.png")
tap(card(true))
wait(0.3)
picture("step3-right.png")
wait("太棒了！", 5)
