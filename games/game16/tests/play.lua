local function pass() return find("Game16Pass") end
local function flowers(are_right)
    return function()
        local all = {}
        for i, cell in ipairs(pass().Controls) do
            if cell.isAwake and (i - 1 == pass().answer) == are_right then all[#all + 1] = cell end
        end
        return all
    end
end

play_game(16, "弹球出口", {
    right = flowers(true),
    wrong = flowers(false),
    ahead = function() return pass().turns end,
    glance = function() -- The bars have gone before it is seen where the ball starts.
        local level = playing().level
        return level >= 7 and level < 15 and pass().bars or 0
    end,
})
