local function tile(number) return "Tiles/tile" .. number + 1 end

local function draw(way)
    press(tile(way[1]))
    for i = 2, #way do move(tile(way[i]), 0) end
    lift()
end

local function pipes()
    local all = {}
    for _, way in ipairs(find("Game8Node").solution) do
        if #way > 0 then all[#all + 1] = way end
    end
    return all
end

play_game(8, "连水管", {
    is_open = function() return find("Game8Board").Interactable end,
    right = function()
        for _, way in ipairs(pipes()) do draw(way) end
        expect(not find("Game8Board").Interactable)
    end,
    wrong = function() -- Each pipe comes from the wrong side, and goes home again.
        for _, way in ipairs(pipes()) do draw { way[2], way[1], way[2], way[1] } end
    end,
    after_mistakes = "太棒了！",
})
