local function letters(is_next)
    return function()
        local next, all = find("Game36MapManager"):Next(), {}
        if not next or find("Game36MapManager"):IsFull() then return {} end
        for _, item in ipairs(find("Game36MapManager").allItems) do
            local is_here = not item.isAway and item.object.scale.x > 0.5
            if is_here and (item.curChar == next.curChar) == is_next then all[#all + 1] = item end
        end
        return all
    end
end

play_game(36, "拼写单词", {
    right = letters(true),
    wrong = letters(false),
    lenience = 1.5,
})
