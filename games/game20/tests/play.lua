local function board() return find("Game20Board") end

local function top(rod) -- the number of its highest ring, which is its smallest
    for number, ring in ipairs(board().rings) do
        if ring.object.at.x == rod.at.x then return number end
    end
end

local function is_still() -- No ring is on its way.
    for _, ring in ipairs(board().rings) do
        local stands = false
        for _, rod in ipairs(board().rods) do stands = stands or ring.object.at.x == rod.at.x end
        if not stands then return false end
    end
    return true
end

-- Every other way that a ring could go: first those that are not allowed, then those that lead away
local function others()
    if not is_still() then return {} end
    local refused, useless, next = {}, {}, board():NextRing().at.x
    for _, from in ipairs(board().rods) do
        for _, to in ipairs(board().rods) do
            if from ~= to and top(from) and (to ~= board():NextRod() or from.at.x ~= next) then
                local ways = top(to) and top(to) < top(from) and refused or useless
                ways[#ways + 1] = { from, to }
            end
        end
    end
    return table.move(useless, 1, #useless, #refused + 1, refused)
end

play_game(20, "套圈塔", {
    right = function() return is_still() and { { place(board():NextRing()), board():NextRod() } } or {} end,
    wrong = others,
    looks = 3,
    ahead = function() return board():Ahead() end,
})
