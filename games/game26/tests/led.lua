-- Who pushes a block to and fro is led to the gate in the end, and earns no third star for that.
go_home()
enter_level(26, 10)
local game = find("Game26Node")
while not visible("GameSettleNode") do
    local ways = game.isHelped and game.board:NextWay() or game.board:OtherWays(true)
    if playing().isOpen and ways[2] then draw({ ways[1], ways[2] }, 2500) end
    wait(0.2)
end
expect(playing().stars, 2)
