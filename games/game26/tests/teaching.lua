-- The tutorial of game 26: two blocks make way, and the animal leaves.
go_home()
choose_game("滑块出门")
tap("GameReadyNode/Teach")
wait("Game26Teaching/Step1") wait_gone("LoadingPage")
picture("step1.png")
local board = find("Game26Teaching").board
wait("Step2", 8)
wait("Step3", 8)
wait(1)
picture("step3.png")
local way
for step = 3, 5 do
    wait("Step" .. step, 8) wait(0.6)
    tap("Step" .. step .. "/Trigger") -- does not wait for the end of the sentence
    if way then drag(way[2], way[1], 0.3) end -- The last one stays: its turn is over.
    expect(board:StepsLeft(), 5 - step)
    way = board:NextWay()
    drag(way[1], way[2], 0.4)
    wait(0.3)
    picture("step" .. step .. "-done.png")
end
wait("太棒了！", 6)
