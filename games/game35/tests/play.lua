local function board() return find("Game35Node").board end

-- Any four in a row that are no idiom; where there are none, an idiom from its end
local function other_way()
    local places, rules, word = board().floors.object:Children(), board().rules, {}
    for number, one in ipairs(rules.words) do
        for _, cell in ipairs(one.isThere and one.cells or {}) do
            word[cell.row * rules.columns + cell.column + 1] = number
        end
    end
    for first in ipairs(places) do
        for _, step in ipairs { 1, rules.columns } do
            local last, way, words = first + 3 * step, {}, {}
            for at = first, last, step do
                way[#way + 1] = word[at] and places[at]
                words[word[at] or 0] = true
            end
            local is_straight = step > 1 or (first - 1) // rules.columns == (last - 1) // rules.columns
            if #way == 4 and is_straight and next(words, next(words)) then return way end
        end
    end
    local way = board():Next()
    return { way[4], way[3], way[2], way[1] }
end

play_game(35, "成语格子", {
    right = function()
        if visible("ChooseTip") then -- whether to read what they mean
            press("ChooseTip/Panel/Cancel") lift()
            return nil
        end
        local way = board().finger.isOpen and board():Next() or {}
        return #way > 0 and { way } or nil
    end,
    wrong = function() return board().finger.isOpen and board():Left() > 0 and { other_way() } or nil end,
    looks = function() return 4 * board():Left() end,
    seconds = function() return 2 + 2 * board():Left() end, -- reading
})
