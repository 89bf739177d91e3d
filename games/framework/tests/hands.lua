-- The first level of every game: who does nothing is helped, and a thumb that rests beside the board is in nobody's way.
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

local function play(id)
    local ends = now() + 200
    while not visible("GameSettleNode") do
        if now() > ends then error("game " .. id .. " does not end while a thumb rests beside it") end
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
        play(id)
        lift(1)
    end
end
