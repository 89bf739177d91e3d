-- The tutorial of game 18: six cakes of a kind ride into the oven, and six is the answer.
go_home()
choose_game("数蛋糕")
tap("GameReadyNode/Teach")
wait("Game18Teaching/Step1") wait_gone("LoadingPage")
wait(1)
picture("step1.png")
wait("Step2", 8)
wait(5)
picture("step2.png")
wait(function() -- The sentence does not begin once more, to be broken off.
    for _, sound in ipairs(sounds()) do expect(sound.clip ~= "Game18_2") end
    return visible("Step3")
end, 20)
wait(0.6)
local two, six = find_all("Game18Opinion")[1], find_all("Game18Opinion")[2]
tap(six) -- does not wait for the end of the sentence, and only begins the answering
expect_visible("Step3")
tap(two)
wait(0.2)
picture("wrong.png")
wait(1.5)
tap(two)
tap(six)
wait(0.3)
picture("right.png")
wait("太棒了！", 5)
