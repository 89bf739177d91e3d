-- Who draws wrong lines is shown where the word begins; who draws it from its end is told so.
go_home()
enter_level(32, 1)
wait(function() return playing().isOpen end, 20)
local game = find("Game32Node")
local function trace(from, to, step)
    local way = game.rules:PathOf(0)
    press(game.board.items[way[from] + 1])
    for i = from + step, to, step do move(game.board.items[way[i] + 1], 0.1) end
    lift()
end
wait(5) -- until the sentence has been said
trace(1, 2, 1) trace(1, 2, 1)
wait(0.3) expect(not visible("MissedEffect"))
trace(1, 2, 1)
wait("MissedEffect", 0.3)
trace(#game.rules:PathOf(0), 1, -1)
wait("从第一个字母开始。", 0.5)
picture("backwards.png")

-- All letters of a long word are there.
game.board:Write("congratulations", game.noticeBoardWord)
wait(0.1) picture("long.png")
local shown = 0
for _, letter in ipairs(game.noticeBoardWord:Children()) do shown = shown + (letter.isActive and 1 or 0) end
expect(shown, 15)
