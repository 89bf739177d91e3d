-- Drops that make up the rest of the flower's number, or nothing when what is chosen leads astray
local function missing(drops, rest, from)
    if rest <= 0 then return rest == 0 and {} or nil end
    for i = from or 1, #drops do
        local is_single = find("Game6Node").Controller.isSingle
        local others = (not is_single or drops[i].num == rest) and missing(drops, rest - drops[i].num, i + 1)
        if others then
            others[#others + 1] = drops[i]
            return others
        end
    end
end

local function look()
    local sum = find("Game6Node").Controller
    local free = those("Game6Item", function(drop) return drop.num > 0 and not drop.isDisable end)()
    return free, sum.currentTargetNum - sum.numberSum
end

local function right()
    local free, rest = look()
    return missing(free, rest) or free -- The sum becomes too large, and then all can be chosen again.
end

local puzzle, mistakes
local function wrong()
    local is = playing()
    local this = is.level .. "/" .. is.right
    if this ~= puzzle then puzzle, mistakes = this, is.wrong end
    if is.wrong > mistakes then return end -- Who was told so looks closer at the same numbers.
    local astray, free, rest = {}, look()
    for i, drop in ipairs(free) do
        local others = table.move(free, 1, #free, 1, {})
        table.remove(others, i)
        if not missing(others, rest - drop.num) then astray[#astray + 1] = drop end
    end
    return astray
end

play_game(6, "凑数字", {
    right = right,
    wrong = wrong,
    looks = function() return #look() end,
    counts = function(drop) return math.min(drop.num, 5) end, -- They count on from the last one.
    ahead = function() local free, rest = look() return #(missing(free, rest) or {}) end,
})
