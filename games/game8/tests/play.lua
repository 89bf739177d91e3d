-- The pipes that are still missing, as ways from tile to tile
local function pipes()
    local tiles, missing = find("Game8Board").tiles, {}
    for _, way in ipairs(find("Game8Node").solution) do
        local pipe, is_lit = {}, true
        for i, number in ipairs(way) do
            pipe[i] = tiles[number + 1]
            is_lit = is_lit and (i > 1 and i < #way or pipe[i].endPointHalo.object.isActive)
        end
        if not is_lit then missing[#missing + 1] = pipe end
    end
    return missing
end

play_game(8, "连小灯", {
    right = pipes,
    wrong = function() -- Each comes from the wrong side, and goes home again.
        local ways = pipes()
        for i, way in ipairs(ways) do ways[i] = { way[2], way[1], way[2], way[1] } end
        return ways
    end,
    looks = function() return #pipes() end,
    ahead = function(way) return #way / 2 end,
})
