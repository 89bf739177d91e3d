-- The tutorial of game 4: a hungry fish is fed, it has had enough, and the other two are fed while they swim.
go_home()
choose_game("喂小鱼")
tap("GameReadyNode/Teach")
wait("Game4Teaching/Step1") wait_gone("LoadingPage")

local function feed(appetite)
    wait(function() return find("Game4Sea").isFeedable end, 4)
    tap(those("Game4Fish", function(fish) return fish.appetite == appetite end)()[1])
    wait(1)
end

wait(1)
tap("Step1/Trigger") -- It ends the sentence.
wait("Step1/Finger", 0.5)
picture("step1.png")
feed("Hungry")
wait("Step2")
picture("step2.png")
wait("Step3", 8)
feed("Full")
picture("step3.png")
expect_visible("Step3")
feed("Hungry")
feed("Hungry")
wait("太棒了！", 5)
