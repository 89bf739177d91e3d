local numbers, is_single -- as the drops show them; whether the flower's own number is among them

-- Drops that make up the rest of the flower's number, or nothing when what is chosen leads astray
local function missing(drops, rest, from)
    if rest <= 0 then return rest == 0 and {} or nil end
    for i = from or 1, #drops do
        local others = (not is_single or numbers[drops[i]] == rest) and missing(drops, rest - numbers[drops[i]], i + 1)
        if others then
            others[#others + 1] = drops[i]
            return others
        end
    end
end

-- The drops that can be chosen, and how much the flower still wants
local function seen()
    local wanted = tonumber(look("Wish/Flower/Number").text)
    if not wanted then return {}, 0 end -- It comes last.
    local free = those("Game6Item", function(drop) return drop.num > 0 and not drop.isDisable end)()
    local sum = find("Game6Node").Controller
    numbers, is_single = {}, sum.isSingle
    for _, drop in ipairs(free) do numbers[drop] = tonumber(look(drop).text) end
    return free, wanted - sum.numberSum
end

local function right()
    local free, rest = seen()
    return missing(free, rest) or free -- The sum becomes too large, and then all can be chosen again.
end

local puzzle, mistakes
local function wrong()
    local is = playing()
    local this = is.level .. "/" .. is.right
    if this ~= puzzle then puzzle, mistakes = this, is.wrong end
    if is.wrong > mistakes then return end -- Who was told so looks closer at the same numbers.
    local astray, free, rest = {}, seen()
    for i, drop in ipairs(free) do
        local others = table.move(free, 1, #free, 1, {})
        table.remove(others, i)
        if not missing(others, rest - numbers[drop]) then astray[#astray + 1] = drop end
    end
    return astray
end

play_game(6, "凑数字", {
    right = right,
    wrong = wrong,
    looks = function() return #seen() end,
    counts = function(drop) return math.min(drop.num, 5) end, -- They count on from the last one.
    ahead = function() local free, rest = seen() return #(missing(free, rest) or {}) end,
})
