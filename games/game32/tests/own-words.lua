-- A module lays words of its own on the board, and the child finds them.
publish("commonresources/hotfix", signed [[
local Game32NodeHotFix = class("Game32NodeHotFix")
function Game32NodeHotFix:ShowWord()
    local game = self.instance
    if game.rules:Word() ~= "cat" and game.rules:Word() ~= "dog" then
        while game.rules:Generate({ "cat", "dog" }) do end
        game.board:Show(180, 12)
    end
    game:ShowWord()
end
]])
go_home { device = "anna" }
start_game(32, 1, 1)
wait(function() return playing() and playing().isOpen end, 30)
local board, rules = find("Game32Board"), find("Game32Node").rules
expect(rules.words[1], "cat")
local way = rules:PathOf(0)
press(board.items[way[1] + 1])
for i = 2, #way do move(board.items[way[i] + 1], 0.1) end
lift()
expect(playing().right, 1)
