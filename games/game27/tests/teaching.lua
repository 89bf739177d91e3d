-- The tutorial of game 27, to the stars
go_home()
choose_game("修机器人")
tap("GameReadyNode/Teach")
wait("Game27Teaching/Step1") wait_gone("LoadingPage")
tap("Step1/Trigger")
wait("Step2")
wait("Step2/Hand", 10)
picture("start.png")
tap("Step2/Start")
wait(0.3)
picture("count.png")
wait("Step3", 5)
for _ = 1, 4 do
    local part
    wait(function()
        for _, one in ipairs(find_all("Game27Item")) do
            if one.isTarget and place(one).x < 400 and place(one).x > -100 then part = one.seat end
        end
        return part
    end, 20)
    tap(part)
    wait(0.3)
    picture("jump.png")
end
wait("太棒了！", 5)
