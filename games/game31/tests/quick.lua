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
