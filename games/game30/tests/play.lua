local function sea() return find("Game30MapManager") end
local function fish()
    local all = {}
    if not visible("Game30MapManager") then return all end -- The round ended under the finger.
    for i, one in ipairs(sea().AllBombItems) do all[i] = one end
    return all
end

play_game(30, "潜艇吃星星", {
    right = function()
        local star = sea().AllStarItmes[sea().Controller.index + 1]
        return star and { { sea().moveBg, star } }
    end,
    -- Nobody steers into a fish by choice: children only do when their hand slips.
    wrong = not balance and function() return fish()[1] and { { sea().moveBg, fish()[1] } } end or nil,
    avoid = fish,
    looks = function() return #sea().AllStarItmes end,
})
