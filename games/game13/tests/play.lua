local function cards(are_right)
    return those("Game13Item", function(card) return card.face == "Normal" and card.isTarget == are_right end)
end

play_game(13, "翻转记忆", {
    right = cards(true),
    wrong = cards(false),
    turns = function() -- Each friend has a twin on the large board: places count, and all turns are to be followed.
        return #find_all("Game13Item") == 16 and (playing().level >= 18 and 1.5 or 0.5) or 0
    end,
    glance = function() return #those("Game13Item", function(card) return card.isTarget end)() end,
})
