-- The tutorial of game 11: nobody has to wait for the end of a sentence, and a wrong number changes nothing.
go_home()
choose_game("数字接龙")
tap("GameReadyNode/Teach")
wait("Game11Teaching/Step1") wait_gone("LoadingPage")
local function card(number)
    for _, one in ipairs(find_all("Game11Item")) do
        if one.normalNumtext.text == tostring(number) then return one end
    end
end

tap(card(1)) -- It only asks for a tap.
expect(not card(1).right.isActive)
wait("Step2", 8)
tap(card(3))
wait(0.6)
expect(not card(3).right.isActive)
expect_visible("Hand")
for number = 1, 4 do
    wait("Step" .. number + 1, 2)
    tap(card(number))
    tap(card(number)) -- Small fingers tap twice.
    expect(card(number).right.isActive)
end
expect_visible("Sway/Open")
wait("太棒了！", 5)
