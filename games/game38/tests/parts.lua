-- Who buys only the first thing of each list is told what is missing, and earns neither three stars nor points.
local function buy_first()
    local rules, board = find("Game38Node").rules, find("Game38Board")
    local first = rules.list[1]
    for _ = 1, rules.wanted[first + 1] do
        tap(board.items[first + 1])
        wait(0.1)
    end
    tap("Done")
end

go_home()
enter_level(38, 11)
local is_seen
while not visible("GameSettleNode") do
    if playing().isOpen then
        buy_first()
        if not is_seen then
            wait("Missed", 3)
            wait(0.3) picture("missing.png")
            is_seen = true
        end
    end
    wait(0.2)
end
expect(playing().wrong, 0)
expect(playing().stars, 1)

enter_level(38, 12)
while not visible("GameSettleNode") do
    if playing().isOpen then buy_first() end
    wait(0.2)
end
expect(playing().score, 0)
expect(playing().seconds >= 119) -- Lists come until the time is up.
