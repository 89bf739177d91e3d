local function wants(pad) return find("Game3Node"):Wants(pad) end

play_game(3, "点点乐", {
    right = those("Game3Item", function(pad) return wants(pad) > 0 end),
    never = those("Game3Item", function(pad) return wants(pad) < 0 end),
    taps = wants,
})
