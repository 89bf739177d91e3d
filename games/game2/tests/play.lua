local function arrow(is_right) -- to the house where somebody looks like the one on the card
    return function()
        if not visible("Cards/Card/Icon") then return end -- The next one is on its way.
        local lives_left = look("Left/House/Windows").sprite:find(look("Cards/Card/Icon").sprite, 1, true) ~= nil
        return find((lives_left == is_right and "Left" or "Right") .. "/Arrow")
    end
end

play_game(2, "左右分家", {
    right = arrow(true),
    wrong = arrow(false),
    looks = function() return count("Member") end,
})
