local pause = 0.5 -- between two taps

local function buy(goods) -- by their places on the shelves, from 0
    for _, good in ipairs(goods) do
        if not playing().isOpen then return end -- The time was up.
        tap(find("Game38Board").items[good + 1])
        wait(pause)
    end
    if playing().isOpen then tap("Done") end
end

local function wanted()
    local rules, goods = find("Game38Node").rules, {}
    for _, good in ipairs(rules.list) do
        for _ = 1, rules.wanted[good + 1] do goods[#goods + 1] = good end
    end
    return goods
end

play_game(38, "购物清单", {
    right = function() return function() buy(wanted()) end end,
    wrong = function()
        return function()
            local goods = wanted()
            goods[#goods + 1] = goods[1] -- one too many
            buy(goods)
        end
    end,
    looks = function() return #find("Game38Board").items end,
    words = function() -- the goods, and each number that is not one
        local rules, words = find("Game38Node").rules, 0
        for _, good in ipairs(rules.list) do words = words + (rules.wanted[good + 1] > 1 and 2 or 1) end
        return math.min(words, 5) -- Who forgets more brings a part, and that is right, too.
    end,
    seconds = function() return #find("Game38Node").rules.list end,
})
