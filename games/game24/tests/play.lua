local function cells(is_wanted)
    local node, found = find("Game24Node"), {}
    for i, cell in ipairs(find("SingleGame24/Stage").Game24Board.cells) do
        local is_lost = false
        for _, lost in ipairs(node.Controller.hidden) do is_lost = is_lost or lost == i - 1 end
        if is_wanted(is_lost, node.Controller.Grid[i] < 0) then found[#found + 1] = cell end
    end
    return found
end

play_game(24, "转转拼图", {
    right = function() return cells(function(is_lost) return is_lost end) end,
    wrong = function() return cells(function(_, is_empty) return is_empty end) end,
    turns = 1,
    places = function() return #find("Game24Node").Controller.hidden end,
})
