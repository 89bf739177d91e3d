-- Behind the open menu time goes on, but nobody can be blamed for what is missed there, and nothing is won by itself.
go_home()
for _, case in ipairs { { 14, 8 }, { 14, 16 }, { 17, 7 }, { 17, 16 }, { 19, 8 }, { 30, 20 } } do
    enter_level(case[1], case[2])
    wait(function() return playing().isOpen end, 20)
    tap("Top/Menu")
    wait("GameMenuNode/Card/GoOn") wait(0.5)
    local before = playing()
    wait(39)
    expect(not visible("GameSettleNode"))
    tap("GameMenuNode/Card/GoOn")
    wait_gone("GameMenuNode")
    local after = playing()
    expect(after.wrong, before.wrong)
    expect(after.score <= before.score + 2) -- A car drives on meanwhile.
end
