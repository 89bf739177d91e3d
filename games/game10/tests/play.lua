local function board() return find("Game10Board") end
local function chosen() return board().Controller.items[board().PreviousClickedItem + 1] end

-- First a thing is tapped that was on the shelves, then its place.
local function right()
    if visible("Submit") then return find("Submit") end
    local one, all = chosen(), {}
    if one and one.rightPlace >= 0 then return board().places[one.rightPlace + 1] end
    for i, item in ipairs(board().Controller.items) do
        if item.place < 0 and item.rightPlace >= 0 then all[#all + 1] = board().items[i] end
    end
    return all
end

local round, before
local function mistakes() -- in this round
    local is = playing()
    local this = is.level .. "/" .. is.round
    if this ~= round or is.wrong < before then round, before = this, is.wrong end
    return is.wrong - before
end

local function wrong()
    local all, taken = {}, {}
    if visible("Submit") or mistakes() > 2 then return all end
    for i, item in ipairs(board().Controller.items) do
        taken[item.place] = true
        if not chosen() and item.rightPlace < 0 and item.place < 0 then all[#all + 1] = board().items[i] end
    end
    for i, place in ipairs(board().places) do
        if chosen() and i - 1 ~= chosen().rightPlace and not taken[i - 1] then all[#all + 1] = place end
    end
    return all
end

local function remembered()
    local count = 0
    for _, item in ipairs(board().Controller.items) do
        if item.rightPlace >= 0 then count = count + 1 end
    end
    return count
end

play_game(10, "记忆货架", {
    right = right,
    wrong = wrong,
    places = function() return remembered() / (1 + mistakes()) end, -- Each mistake teaches something.
    looks = function() return chosen() and 2 or #board().Controller.waiting end,
})
