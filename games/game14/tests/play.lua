local decided = {} -- what each car has decided about the next row: its thing, as it came

-- A road's car, and what is next to it there: a barrier goes before the coin beside it.
local function ahead(road)
    local car, first = find("Game14Road").cars[road]
    for _, item in ipairs(find_all("Game14Item")) do
        local passed = item.thing == "Coin" and 60 or 240 -- so far behind the middle of the car
        if item.lane // 2 + 1 == road and item.object.at.y > car.object.at.y - passed
            and (not first or item.object.at.y < first.object.at.y) then
            first = item
        end
    end
    return car, first
end

-- Steers, or leaves it: each is a decision, and taken once for a row.
local function choices(is_right)
    return function()
        local all = {}
        for road, pad in ipairs(find("Game14Road").pads) do
            local car, first = ahead(road)
            if pad.isActive and first and decided[road] ~= first and first.object.at.y < 700 then
                local is_here = first.lane % 2 == car.lane
                local is_good = is_here == (first.thing == "Coin")
                all[#all + 1] = function()
                    decided[road] = first
                    if is_good ~= is_right then tap(pad) end
                end
            end
        end
        return all
    end
end

play_game(14, "双车道", {
    right = choices(true),
    wrong = choices(false),
    looks = 2,
    runs = true,
})
