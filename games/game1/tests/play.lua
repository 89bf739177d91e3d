play_game(1, "找不同", {
    right = those("Game1Item", function(tile) return tile.ItemType == "Answer" end),
    wrong = those("Game1Item", function(tile) return tile.ItemType == "NonAnswer" end),
})
