-- Who pays too much for the third time is shown the right money, piece by piece.
go_home()
enter_level(25, 9)
local shop = find("Game25Shop")
local function pay_too_much()
    local mistakes = playing().wrong
    while playing().wrong == mistakes do
        wait(function() return playing().isOpen end, 5)
        local next = shop:Next()
        for _, money in ipairs(shop.moneys) do
            if not money.selected and money.object ~= next then
                tap(money)
                break
            end
        end
        wait(0.4)
    end
end
for time = 1, 3 do
    pay_too_much()
    wait(function() return playing().isOpen end, 5)
    expect(visible("MissedEffect"), time == 3)
end
while playing().right == 0 do
    wait("MissedEffect", 0.5) picture("shown.png")
    tap(shop:Next())
    wait(0.5)
end
