-- Two cards that are no pair lie open for a moment: longer for a hand that taps on.
go_home()
enter_level(31, 1) -- two pairs
wait(function() return playing().isOpen end, 20)
local cards = find_all("Game31Card")
table.sort(cards, function(one, other) return one.CardName < other.CardName end)
local function seconds_open(one, other, taps)
    tap(one)
    tap(other)
    wait(function() return other.isOpen end, 2)
    local since = now()
    while other.isOpen do
        if taps then tap(other) end
        wait(0.1)
    end
    wait(function() return playing().isOpen end, 2)
    return now() - since
end
local looks = seconds_open(cards[1], cards[3], false)
expect(looks < 2.5)
expect(seconds_open(cards[2], cards[4], true) > looks + 2)
