-- A child lives through twenty days of the plan and really plays its games: ./run balance plan
-- Told is at which age the server thinks that it plays. Level, stars and time of each game: set `balance.tells_all`.

local games = {}
function play_game(id, _, game) games[id] = game end
for id = 1, 40 do
    if id ~= 33 and id ~= 39 and id ~= 40 then dofile(string.format("games/game%d/tests/play.lua", id)) end
end

local age, ahead = balance.age, balance.ahead
go_home { device = string.format("child %.1f %d", age, ahead), frames = 30, seed = math.floor(10 * age) + ahead }
local year = 31556952
ask("REQUEST_RESET_USER_INFO_C2S", string.format('{"simpleInfo": {"birthday": %d}}',
    1000 * (os.time { year = 2026, month = 3, day = 2 } - math.floor(age * year))))

local function plays_as() return ask("REQUEST_USER_REPORT_BRAINS_C2S", '{"changeValueCount": 1}').changeValue[1] / 10 end

local earned, seconds, told = { [0] = 0, 0, 0, 0 }, 0, {}
for day = 1, 20 do
    for _, item in ipairs(ask("REQUEST_TASK_LIST_C2S", string.format('{"days": %d}', day)).tasks.items) do
        local id = item.gameId
        local level = ask("REQUEST_TASK_GAME_DETAIL_C2S", string.format('{"gameId": %d}', id)).gameLevel
        local play = load("return " .. child_plays(games[id], id, level, new_child(age, ahead)))()
        wait(4) -- The server hears of it.
        local stars = play.is_won and playing().stars or 0
        earned[stars], seconds = earned[stars] + 1, seconds + play.seconds / 20
        if balance.tells_all then
            print(string.format("day %2d  game %2d  level %2d  %d stars  %3d s  plays as %.1f", day, id, level, stars,
                play.seconds, plays_as()))
        end
    end
    give { days = 1 } -- The games were played outside the plan.
    if day == 1 or day == 5 or day == 20 then told[#told + 1] = string.format("%4.1f", plays_as()) end
end
print(string.format("a child of %.1f that plays as one of %4.1f: after 1, 5 and 20 days %s; 3, 2, 1, no stars: %d %d %d %d; "
    .. "%.0f s a day", age, age + ahead, table.concat(told, " "), earned[3], earned[2], earned[1], earned[0], seconds))
