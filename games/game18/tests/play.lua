play_game(18, "数蛋糕", {
    right = those("Game18Opinion", function(number) return number.Clickable and number.IsAnswer end),
    wrong = those("Game18Opinion", function(number) return number.Clickable and not number.IsAnswer end),
    glance = function() -- so many things are counted at once
        local node = find("Game18Node")
        return node.Controller.kinds * #node.Conveyors
    end,
})
