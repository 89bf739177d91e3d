-- Places on the belts that can be seen, with a part or bare
local function places(is_target)
    return function()
        local all = {}
        for _, one in ipairs(find_all("Game27Item")) do
            local x = place(one).x
            if one.isTarget == is_target and x > -120 and x < 500 then all[#all + 1] = one.seat end
        end
        return all
    end
end

play_game(27, "修机器人", {
    right = places(true),
    wrong = not balance and places(false) or nil, -- No child takes a bare place for a part; its finger slips.
    seconds = 0.3, -- They move.
})
