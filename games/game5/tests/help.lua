-- A module may offer help: each time a piece goes where it belongs, and whatever lies there goes back into the tray.
go_home()
enter_level(5, 3)
wait(1)
local board, items = find("Game5Board"), find_all("Game5Item")
drag(items[1].slot, items[2].home, 0.3) -- Upright pieces fit anywhere.
wait(0.3)
expect(items[1].isPlaced and not items[1].isHome)
for _ = 1, 4 do
    board:OnHelp()
    wait(0.3)
end
wait("汉堡", 5) -- The next figure can be played, too.
local next_one = find_all("Game5Item")[1]
wait(function() return playing().isOpen end)
wait(0.5)
drag(next_one.slot, next_one.home, 0.3)
expect(next_one.isHome)
