local function gliding(card) -- wholly in sight
    return card.isInUse and not card.isCaught and math.abs(place_of(card).x) < 400
end
play_game(9, "流动卡片", {
    right = those("Game9Card", function(card) return gliding(card) and card.isAnswer end),
    wrong = those("Game9Card", function(card) return gliding(card) and not card.isAnswer end),
})
