play_game(11, "数字接龙", {
    right = function() return find("Game11MapManager"):Next() end,
    wrong = function()
        local next, others = find("Game11MapManager"):Next(), {}
        for _, card in ipairs(find_all("Game11Item")) do
            if card.object ~= next then others[#others + 1] = card end
        end
        return others
    end,
})
