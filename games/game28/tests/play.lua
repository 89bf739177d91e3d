local function wheel() return find("Game28FerrisWheel") end

local round, before
local function mistakes() -- in this round
    local is = playing()
    local this = is.level .. "/" .. is.round
    if this ~= round or is.wrong < before then round, before = this, is.wrong end
    return is.wrong - before
end

-- Ways from the middle to the cabin of who is there, or to others that are free
local function ways(is_right)
    local all, rules = {}, wheel().Controller
    for i, card in ipairs(rules.cards) do
        if card.dropped < 0 and (card.textureIndex == rules.pictures[rules.current + 1]) == is_right then
            all[#all + 1] = { wheel().CenterItem, wheel().OtherItems[i] }
        end
    end
    if is_right and #all == 0 then return ways(false) end -- Somebody else was sent there.
    return all
end

play_game(28, "记忆摩天轮", {
    right = function() return ways(true) end,
    wrong = function() return mistakes() > 2 and {} or ways(false) end,
    cards = function() return #wheel().Controller.pictures end,
    looks = function() return #wheel().Controller.cards end,
})
