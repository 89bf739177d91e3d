-- Who does only what help shows wins the board. The finger follows the light; where only a lantern is shown, it goes
-- straight to the twin, whatever lies there.
go_home()
for _, level in ipairs { 2, 5, 11, 17, 20 } do
    seed(1)
    enter_level(8, level)
    wait(2)
    local game, tiles, lights = find("Game8Node"), find("Game8Board").tiles, find("Board/Stars")
    local columns = game.Controller.ColumnCount
    local function straight(from, to) -- down or up, then across
        local way = { from }
        while from ~= to do
            local rows = to // columns - from // columns
            from = from + (rows ~= 0 and rows // math.abs(rows) * columns or to > from and 1 or -1)
            way[#way + 1] = from
        end
        return way
    end
    local helped = 0
    while playing().right == 0 do
        helped = helped + 1
        if helped > 50 then error("level " .. level .. ": help leads round in circles") end
        local before = #lights:Children()
        local lantern = game:NextPiece()
        for _, way in ipairs(game.solution) do
            if way[1] and tiles[way[1] + 1].enterCA.object == lantern then
                way = #lights:Children() > before and way or straight(way[1], way[#way])
                press(tiles[way[1] + 1])
                for i = 2, #way do move(tiles[way[i] + 1], 0) end
                lift()
            end
        end
    end
end
