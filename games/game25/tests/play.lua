local function shop() return find("Game25Shop") end

local function taken() -- how many pieces, and their value
    local count, sum = 0, 0
    for _, money in ipairs(shop().moneys) do
        if money.selected then count, sum = count + 1, sum + money.value end
    end
    return count, sum
end

play_game(25, "小小收银员", {
    right = function() return shop():Next() end,
    wrong = function() -- what is too much at once; if nothing is, what leads away
        local next, count, sum = shop():Next(), taken()
        local left, dear, others = tonumber(shop().price.text:match("[%d.]+")) * 100 - sum, {}, {}
        for _, money in ipairs(shop().moneys) do
            if not money.selected and money.object ~= next then
                local list = money.value > left + 1 and dear or others
                list[#list + 1] = money
            end
        end
        if not balance then return count == 0 and dear or {} end -- Too much takes all back: else this would never end.
        return #dear > 0 and dear or others
    end,
    looks = function() return #shop().moneys end,
    counts = function() return 1 + taken() end,
})
