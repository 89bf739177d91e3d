local function tap_one(kind)
    return function()
        for _, one in ipairs(find_all("Game1Item")) do
            if one.ItemType == kind then return tap(one) end
        end
    end
end

play_game(1, "找不同", {
    is_open = function() return find("Game1Node").Interactable end,
    right = tap_one("Answer"),
    wrong = tap_one("NonAnswer"),
})
