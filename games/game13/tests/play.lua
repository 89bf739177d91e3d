local function cards(are_right)
    return those("Game13Item", function(card) return card.face == "Normal" and card.isTarget == are_right end)
end

play_game(13, "翻转记忆", {
    right = cards(true),
    wrong = cards(false),
    turns = function() return #find_all("Game13Item") == 16 and 0.5 or 0 end, -- Each friend has a twin: places count.
    glance = function() return #those("Game13Item", function(card) return card.isTarget end)() end,
})
