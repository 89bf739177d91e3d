local function way(word)
    local game = find("Game32Node")
    local places = {}
    for _, cell in ipairs(game.rules.paths[word] or {}) do places[#places + 1] = place_of(game.board.items[cell + 1]) end
    return #places > 0 and { places } or nil
end

play_game(32, "找单词", {
    right = function() return way(find("Game32Node").rules.asked + 1) end,
    wrong = function() -- too short
        local all = way(find("Game32Node").rules.asked + 1)
        return all and { { all[1][1], all[1][2] } }
    end,
    looks = function() return #find("Game32Node").board.items end,
})
