-- Small children tap twice, and go on after the last part: none of that is a mistake.
go_home()
enter_level(27, 1)
local function touch(at)
    press { at.x, at.y }
    lift()
end
wait(function() return playing().isOpen end, 10)
while not visible("GameSettleNode") do
    for _, one in ipairs(find_all("Game27Item")) do
        local at = place(one)
        if at.x > -100 and at.x < 400 and (one.isTarget or not playing().isOpen) then
            touch(at)
            wait(0.13)
            touch(at)
            break
        end
    end
    wait(0.4)
end
expect(playing().wrong, 0)
