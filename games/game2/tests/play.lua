local function arrow(side)
    return function()
        local game = find("Game2Node")
        return find((game.answer == side and "Left" or "Right") .. "/Arrow")
    end
end

play_game(2, "左右分家", {
    right = arrow(0),
    wrong = arrow(1),
    looks = function() return count("Member") end,
})
