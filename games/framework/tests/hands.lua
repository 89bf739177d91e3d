-- The first level of every game: who does nothing is helped, a thumb that rests beside the board is in nobody's way, and
-- who opens the menu at any moment can play on to the end.
local games = {}
function play_game(id, _, game) games[id] = game end
local folder = debug.getinfo(1, "S").source:match("^@(.*)framework/tests/")

local function help_within(seconds) -- how often something is said or shown
    local times, ends, was = 0, now() + seconds, {}
    while now() < ends and not visible("GameSettleNode") do
        local is = { shown = visible("MissedEffect") }
        for _, sound in ipairs(sounds()) do
            if sound.kind == "Voice" then is.said = true end
        end
        for what in pairs(is) do
            if is[what] and not was[what] then times = times + 1 end
        end
        was = is
        wait(0.2)
    end
    return times
end

local function play(id, disturbed)
    local ends = now() + 200
    while not visible("GameSettleNode") do
        if now() > ends then error("game " .. id .. " does not end " .. disturbed) end
        local answer = playing().isOpen and answers(games[id].right)[1]
        if type(answer) == "function" then answer()
        elseif answer and games[id].tilts then roll(answer, 0.7, 0)
        elseif answer and is_way(answer) then draw(answer, 4000, games[id].avoid)
        elseif answer then
            for _ = 1, taps_of(games[id], answer) do pcall(tap, answer) end -- It may still be on its way.
        end
        if not visible("Top/Menu") then return end -- It has no result.
        wait(0.1)
    end
end

-- Opens the menu then, whatever the hand is doing, and goes on a little later.
local function open_menu_after(seconds)
    local at, wait_on, move_on = now() + seconds, wait, move
    local function look()
        if now() < at then return end
        wait, move = wait_on, move_on
        if not visible("Top/Menu") then return end
        back()
        wait("GameMenuNode/Card/GoOn") wait(3)
        tap("GameMenuNode/Card/GoOn")
        wait_gone("GameMenuNode")
    end
    function wait(...)
        local result = wait_on(...)
        look()
        return result
    end
    function move(...)
        move_on(...)
        look()
    end
end

go_home()
microphone("GameRight") -- Some want one.
for id = 1, 99 do
    local file = folder .. "game" .. id .. "/tests/play.lua"
    if io.open(file) then
        dofile(file)
        enter_level(id, 1)
        press { id % 2 == 0 and -532 or 532, -100 }
        local times = help_within(60)
        if times < 3 then error(("game %d helps %d times in a minute"):format(id, times)) end
        enter_level(id, 1)
        play(id, "while a thumb rests beside it")
        lift(1)
        network(false) -- The copies have no server,
        hears("") -- and nobody who understands words.
        wait(1)
        local last = find("SingleGame" .. id)
        start_game(id, 1, 1)
        wait_gone(last, 10)
        wait("SingleGame" .. id, 10)
        local moments = { 0.3, 0.5, 0.6, 0.8, 1, 1.5, 2, 2.5 }
        all_at_once(#moments, function(i)
            open_menu_after(moments[i])
            play(id, ("with the menu after %.1f s"):format(moments[i]))
            return ""
        end)
        network(true)
        wait(1)
    end
end
