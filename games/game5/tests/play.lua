-- What can be dragged now, and where it goes: places by their middle. A piece that still glides cannot be taken.
local function way(item, to)
    if not item.isPlaced then return { item, to } end
    local held, at = item:Children()[2], place(item) -- A block: its middle may be a gap.
    return { held, { x = to.x + place(held).x - at.x, y = to.y + place(held).y - at.y } }
end
local function ways(of)
    local all = {}
    for _, item in ipairs(find_all("Game5Item")) do
        local rests = item.isPlaced or math.abs(place(item).x - item.slot.x) < 1
        local to = rests and of(item)
        if to then all[#all + 1] = way(item, to) end
    end
    return all
end

play_game(5, "拼图形", {
    right = function() -- What lies in the way comes back into the tray.
        local home = ways(function(item) return item.fitsHome and item.home end)
        return #home > 0 and home or ways(function(item) return item.isPlaced and not item.isHome and item.slot end)
    end,
    wrong = function() -- where another one belongs
        local last
        return ways(function(item)
            if item.isPlaced or not item.fitsHome then return end
            local before = last
            last = item.home
            return before
        end)
    end,
    seconds = function() -- Each piece that is left is held against the figure.
        return 3 + #ways(function(item) return not item.isPlaced and item.home end)
    end,
})
