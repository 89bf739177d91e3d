-- The switches that a train comes to next, and how often they must be tapped for it
local function taps(button) return find("Game19Board"):Taps(button) end
local function buttons(is_so)
    return function()
        local all = {}
        for _, one in ipairs(find_all("Button", find("Game19Board"))) do
            if is_so(taps(one)) then all[#all + 1] = one end
        end
        return all
    end
end
local function waits()
    for _, train in ipairs(find_all("Game19Train")) do
        if train.speed == 0 then return true end
    end
end

play_game(19, "小火车", {
    right = buttons(function(count) return count > 0 end),
    never = function() return waits() and buttons(function(count) return count == 0 end)()[1] end, -- It turns so well.
    looks = function() return 1 + #find_all("House", find("Game19Board")) end, -- Where does it live?
    taps = taps,
    runs = true,
})
