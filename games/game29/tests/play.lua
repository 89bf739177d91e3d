local function cells() return find("Game29MapManager").allItems end
local function rules() return find("Game29Node").game29DataModel end

-- The way from the head to the end; after a wrong turn back to where it was
local function onward()
    local way = { rules().selectItems[#rules().selectItems] }
    for _, number in ipairs(find("Game29Node"):Rest()) do way[#way + 1] = number end
    if #way < 2 then return { cells()[find("Game29Node"):Next() + 1] } end
    for i, number in ipairs(way) do way[i] = cells()[number + 1] end
    return { way }
end

-- From leaf to leaf without a thought, until it goes no further
local function astray()
    local side, leaves, way = math.floor((#cells()) ^ 0.5 + 0.5), {}, {}
    for i, cell in ipairs(cells()) do leaves[i] = cell.normal.isActive end
    local at = (rules().selectItems[#rules().selectItems] or rules().start) + 1
    while at do
        way[#way + 1], leaves[at] = cells()[at], false
        local free = {}
        for _, step in ipairs { 1, -1, side, -side } do
            local is_row = math.abs(step) > 1 or (at + step - 1) // side == (at - 1) // side
            if leaves[at + step] and is_row then free[#free + 1] = at + step end
        end
        at = #free > 0 and free[math.random(#free)]
    end
    for _, is_left in ipairs(leaves) do
        if is_left and #way > 1 then return { way } end
    end
    return {}
end

play_game(29, "一笔画", {
    right = onward,
    wrong = astray,
    ahead = function() return #find("Game29Node"):Rest() / 3 end,
})
