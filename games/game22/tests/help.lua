-- Whose way wakes a bomb for the third time in a row is shown one that wakes none, and draws it.
go_home()
enter_level(22, 6)
local board = find("Game22MapManager")
local function wake_one()
    wait(function() return playing().isOpen end, 30)
    local rules = board.Controller
    local way = rules:SafeWay()
    for cell, code in ipairs(rules.mapData) do
        if code == 1 then table.insert(way, 2, cell - 1) end
    end
    local last = table.remove(way)
    board:Draw(way)
    board:Enter(last)
    expect(playing().isOpen, false)
    wait(3)
end
for _ = 1, 2 do
    wake_one()
    wait(function() return playing().isOpen end, 30)
    expect(#board.Controller.selectItems, 0)
end
wake_one()
wait(function() return #board.Controller.selectItems == #board.Controller:SafeWay() end, 30)
expect(playing().isOpen, false)
picture("way.png")
wait(function() return playing().isOpen end, 10)
picture("own.png")
local way = {}
for i, cell in ipairs(board.Controller:SafeWay()) do way[i] = board.nowItems[cell + 1] end
draw(way, 2000)
wait(0.5)
expect(playing().right, 1)
