-- The card that lies open, if one does, and the others
local function cards()
    local open, others = nil, {}
    for _, card in ipairs(find_all("Game31Card")) do
        if card.isOpen then open = card else others[#others + 1] = card end
    end
    return open, others
end
local function that(are_twins)
    return function()
        local open, others = cards()
        local all = {}
        for _, card in ipairs(others) do
            if open and (card.CardName == open.CardName) == are_twins then all[#all + 1] = card end
        end
        return (open or not are_twins) and all or others -- The first one may be any.
    end
end

play_game(31, "翻牌配对", {
    right = that(true),
    wrong = that(false),
    cards = function() -- Where was its twin?
        local open, others = cards()
        return open and #others or 0
    end,
})
