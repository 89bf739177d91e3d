-- Who knows both cards taps the second one while the first one still turns.
go_home()
enter_level(31, 1)
wait(function() return playing().isOpen end, 20)
local cards = find_all("Game31Card")
for i = 2, #cards do
    if cards[i].CardName == cards[1].CardName then
        tap(cards[1])
        wait(0.05)
        tap(cards[i])
        break
    end
end
wait(function() return playing().right == 1 end, 3)

-- Of two hands on the cards only the first one turns any; a wrist may rest beside them.
local rest = find_all("Game31Card")
press({ 0, -1100 }, 3)
press(rest[1], 1)
tap(rest[2])
expect(not rest[2].isOpen)
lift(1)
expect(rest[1].isOpen)
