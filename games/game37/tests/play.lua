-- The open cells beside one, by their numbers from 1
local function beside(garden, cell)
    local all, column = {}, (cell - 1) % garden.columns
    for _, step in ipairs { -garden.columns, garden.columns, column > 0 and -1 or 0, column < garden.columns - 1 and 1 or 0 } do
        local next = garden.AllItems[cell + step]
        if step ~= 0 and next and not next.isShow then all[#all + 1] = cell + step end
    end
    return all
end

local function cell_of_ball(garden)
    local ball, nearest, least = place(garden.startObj), nil, math.huge
    for cell, item in ipairs(garden.AllItems) do
        local at = place(item)
        local away = (at.x - ball.x) ^ 2 + (at.y - ball.y) ^ 2
        if not item.isShow and away < least then nearest, least = cell, away end
    end
    return nearest
end

-- From each cell the next one on the way home
local function ways_home(garden)
    local next_to, edge = { [garden.home + 1] = 0 }, { garden.home + 1 }
    for _, cell in ipairs(edge) do
        for _, other in ipairs(beside(garden, cell)) do
            if not next_to[other] then
                next_to[other] = cell
                edge[#edge + 1] = other
            end
        end
    end
    return next_to
end

-- From the ball into one lane up to the next fork
local function lane(garden, from, cell)
    local way, last = { garden.startObj, garden.AllItems[from], garden.AllItems[cell] }, from
    while #beside(garden, cell) == 2 do
        local both = beside(garden, cell)
        last, cell = cell, both[1] == last and both[2] or both[1]
        way[#way + 1] = garden.AllItems[cell]
    end
    return way
end

local function lanes(is_right)
    return function()
        local garden, all = find("Game37MapManager"), {}
        if not garden.isPlaying then return all end
        local from = cell_of_ball(garden)
        local home = ways_home(garden)[from]
        for _, cell in ipairs(beside(garden, from)) do
            local is_tried = garden.AllItems[cell].select.isActive -- The lights tell it.
            if cell == home and is_right or cell ~= home and not is_right and not is_tried then
                all[#all + 1] = lane(garden, from, cell)
            end
        end
        return all
    end
end

play_game(37, "滚球迷宫", { right = lanes(true), wrong = lanes(false), tilts = true })
