local function board() return find("Game35Node").board end

play_game(35, "成语格子", {
    right = function()
        if visible("ChooseTip") then -- whether to read what they mean
            press("ChooseTip/Panel/Cancel") lift()
            return nil
        end
        local way = board().finger.isOpen and board():Next() or {}
        return #way > 0 and { way } or nil
    end,
    wrong = function()
        local way = board().finger.isOpen and board():Next() or {}
        return #way > 0 and { { way[4], way[3], way[2], way[1] } } or nil
    end,
    looks = function() return 4 * board():Left() end,
    seconds = function() return 2 + 2 * board():Left() end, -- reading
})
