-- The tutorial of game 5: a piece after the hand, the finished picture and back, and two more pieces.
go_home()
choose_game("拼图形")
tap("GameReadyNode/Teach")
wait("Game5Teaching/Step1") wait_gone("LoadingPage")

local function drag_next(to)
    for _, item in ipairs(find_all("Game5Item")) do
        if item.fitsHome and not item.isPlaced then return draw({ item, to or item.home }, 3000) end
    end
end

tap("Step1/Trigger")
wait("Step2") wait(0.6)
tap("Step2/Trigger")
wait(1)
picture("step2.png")
drag_next { x = 0, y = 850 } -- It goes back into the tray.
wait(0.5)
expect_visible("Step2")
drag_next()
wait("Step2_1")
wait(0.5)
picture("step2_1.png")
tap("Look")
wait(0.5)
picture("target.png")
tap("Look")
wait("Step3") wait(0.6)
tap("Step3/Trigger")
wait(0.3)
drag_next()
wait("Step4")
drag_next()
wait(3.5)
picture("over.png")
wait("太棒了！", 5)
