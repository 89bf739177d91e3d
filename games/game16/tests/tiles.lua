-- The board of tiles and ports: one way in, one way out, as many bars as wanted, and a ball that lights up its way.
start { template = [[
Board            fill=0
  Tiles          use=Game/SingleGame/SingleGame16/Prefab/Tiles
    + Game16Controller MapConfigId=3 EjectionTimes=3 JammingEjection=2
  Ball           at=0,900 size=20,20         Picture   Area   Game16Ball
]] }
local board = find("Game16Controller")
local function number(list, is_so)
    local count = 0
    for _, one in ipairs(list) do count = count + (is_so(one) and 1 or 0) end
    return count
end
for _ = 1, 20 do
    board:LoadRoundScene()
    board:RoundStart()
    wait(function() return board.GenerateOver end)
    wait(0.1)
    expect(number(board.Tiles, function(tile) return tile.Type == "JammingEjector" end), 2)
    local bars = number(board.Tiles, function(tile) return tile.Type == "Ejector" end)
    expect(bars >= 1 and bars <= 3)
    expect(number(board.Ports, function(port) return port.IsEndPoint end), 1)
    expect(number(board.Ports, function(port) return port.Clickable end), #board.Ports)
end

local ball, mark = find("Ball"), find("Tile 2 2/Mark")
expect(not visible("Tile 2 2/Mark/Light"))
for _, place in ipairs { mark, { 0, 900 } } do
    ball.at = place == mark and place_of(mark) or place
    wait(0.1)
end
expect_visible("Tile 2 2/Mark/Light")
