local function board() return find("Game22MapManager") end

-- The shortest way from the start to the end, past all bombs, or over one of them
local function way(is_safe)
    local map, columns = board().Controller.mapData, board().Controller.mapColumn
    local start
    for i, code in ipairs(map) do start = code == 2 and i or start end
    local states, from, reached = { { start, is_safe } }, { [start .. tostring(is_safe)] = false }, nil
    for _, state in ipairs(states) do -- grows meanwhile
        local cell, is_done = state[1], state[2]
        if map[cell] == 3 then
            reached = is_done and state
            if reached then break end
        else
            for _, step in ipairs { 1, -1, columns, -columns } do
                local to = cell + step
                local is_row = math.abs(step) > 1 or (to - 1) // columns == (cell - 1) // columns
                if map[to] and is_row and not (is_safe and map[to] == 1) then
                    local next = { to, is_done or map[to] == 1, state }
                    local key = to .. tostring(next[2])
                    if from[key] == nil then from[key] = true states[#states + 1] = next end
                end
            end
        end
    end
    local cells = {}
    while reached do
        table.insert(cells, 1, board().nowItems[reached[1]])
        reached = reached[3]
    end
    return cells
end

local function bombs()
    local count = 0
    for _, code in ipairs(board().Controller.mapData) do count = count + (code == 1 and 1 or 0) end
    return count
end

play_game(22, "转转避雷", {
    right = function() return { way(true) } end,
    wrong = function() return { way(false) } end,
    glance = bombs,
    looks = bombs,
    turns = function() -- A quarter is half of a half turn.
        local angles = find("Board/Turning").angles
        return (angles.x % 360 > 1 or angles.y % 360 > 1) and 1 or angles.z % 360 > 1 and 0.5 or 0
    end,
})
