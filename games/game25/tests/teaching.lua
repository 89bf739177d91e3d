-- The tutorial of game 25: price, money, and then the child pays, while the sentence is still spoken.
go_home()
choose_game("小小收银员")
tap("GameReadyNode/Teach")
wait("Game25Teaching/Step1") wait_gone("LoadingPage")
wait("Step2", 8) wait(0.6)
tap { 0, 450 } -- does not wait for the end of the sentence
wait("Step3", 1)
local money = find("Game25Shop").moneys
tap(money[2])
expect(money[2].selected)
wait("Hand", 1)
tap(money[2]) -- Small children tap twice: that takes nothing back.
expect(money[2].selected)
wait(0.3)
tap(money[2])
expect(not money[2].selected)
wait(0.3)
tap(money[3])
tap(money[2])
wait("太棒了！", 5)
