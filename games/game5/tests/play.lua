-- Pieces go where they belong; what lies there comes back into the tray first.
local function rests(item) return item.isPlaced or math.abs(place(item).x - item.slot.x) < 1 end
local function ways(of)
    return function()
        local all = {}
        for _, item in ipairs(find_all("Game5Item")) do
            local to = of(item)
            if to and rests(item) then all[#all + 1] = { item, to } end
        end
        return all
    end
end
local home = ways(function(item) return item.fitsHome and item.home end)
local back = ways(function(item) return item.isPlaced and not item.isHome and item.slot end)

play_game(5, "拼图形", {
    right = function()
        local all = home()
        return #all > 0 and all or back()
    end,
    wrong = ways(function(item) return not item.isPlaced and { x = 0, y = 760 } end), -- beside the figure
})
