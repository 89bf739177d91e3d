-- A round that gives way to the last one is not the last itself: its board leaves.
go_home()
enter_level(1, 1)
local game = find("Game1Node")
local function play_round()
    for _ = 1, 6 do
        wait(function() return playing().isOpen end)
        for _, tile in ipairs(find_all("Game1Item")) do
            if tile.ItemType == "Answer" then
                tap(tile)
                break
            end
        end
        wait(0.1)
    end
end
play_round()
expect(game:IsLastRound(), false)
wait(function() return playing().isOpen end)
expect(game:IsLastRound(), true)
play_round()
expect(game:IsLastRound(), true)
