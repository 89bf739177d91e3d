local board -- its tiles as they lie now

local function is_right(tile)
    local turns = tile.ItemType == 0 and 2 or 4
    return tile.RotateNumber % turns == tile.OriginalRotate % turns
end

local function tiles(are_wanted)
    board = find("Game15Node").model.items
    local views, found = find("Game15MapManager")._allItems, {}
    for i, tile in ipairs(board) do
        if are_wanted(tile, i) then found[#found + 1] = views[i] end
    end
    return found
end

-- Nothing that is wrong still takes it along.
local function is_next(tile, index)
    if is_right(tile) then return false end
    for _, other in ipairs(board) do
        for _, linked in ipairs(other.LinkedItemList) do
            if linked + 1 == index and not is_right(other) then return false end
        end
    end
    return true
end

play_game(15, "修公路", {
    right = function() return tiles(is_next) end,
    wrong = function() -- Nobody spoils again what was turned right.
        local views = find("Game15MapManager")._allItems
        return tiles(function(tile, i) return is_right(tile) and views[i].turns < 4 end)
    end,
    ahead = function() -- What takes others along comes first.
        return math.max(1, #tiles(function(tile) return #tile.LinkedItemList > 0 end))
    end,
})
