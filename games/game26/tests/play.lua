local function board() return find("Game26Node").board end

play_game(26, "滑块出门", {
    right = function()
        local way = board():NextWay()
        return #way > 0 and { way } or nil
    end,
    -- Children also make things worse; where mistakes and answers take turns, that would go on for ever.
    wrong = function()
        local ways, places = {}, board():OtherWays(not balance)
        for i = 1, #places, 2 do ways[#ways + 1] = { places[i], places[i + 1] } end
        return ways
    end,
    ahead = function() return find("Game26Node").isHelped and 1 or board():StepsLeft() + 1 end,
})
