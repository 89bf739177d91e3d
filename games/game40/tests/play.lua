local begin = go_home
go_home = function(options) begin(options) microphone("GameRight") end
local enter = enter_level
enter_level = function(id, level) hears("") enter(id, level) end -- also where nobody else is asked

local agree = tap -- A grown-up's hand does that.

-- Holds the button and says a word
local function say(word)
    hears(word)
    press("Sheet/Button") wait(0.7) lift()
    if visible("同意") then agree("同意") wait(0.5) end -- The phone wants to know whether it may listen.
end

local function places(is_target)
    return function()
        if visible("Album/Cover") then return is_target and "Album/Cover" or nil end
        if visible("Sheet/Button") then
            local panel = find("Game40Panel")
            if panel.state == "Ready" then say(panel.text.text) end
            return
        end
        local all = {}
        for _, place in ipairs(find_all("Game40Item")) do
            if place.isHere and place.isTarget == is_target and not place.tick.isActive then all[#all + 1] = place end
        end
        return all
    end
end

play_game(40, "说单词", {
    right = places(true),
    wrong = places(false),
})
