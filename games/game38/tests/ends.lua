-- The time ends after a wrong basket, while other goods come: nobody reads another list below the result.
go_home()
enter_level(38, 12)
expect_visible("回合1") -- Nobody knows how many there will be.
local game = find("Game38Node")
wait(function() return playing().isOpen end, 30)
for _ = 1, 6 do
    tap(game.board.items[1])
    wait(0.1)
end
tap("Done")
wait(function() return playing().wrong > 0 end, 10)
wait(1.2)
game:ContinueTimer()
game:PassTime(game:TimeLeft() + 0.1)
wait("GameSettleNode", 5)
for _ = 1, 8 do
    wait(0.5)
    for _, heard in ipairs(sounds()) do expect(not heard.clip:find("game38")) end
end
