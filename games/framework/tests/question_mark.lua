-- "?" leads out of a game to its tutorial, but takes away no win: not when the tutorial takes so long to come that the
-- child has won meanwhile, and not while the last answer is still being shown.
local folder, game = debug.getinfo(1, "S").source:match("^@(.*)framework/tests/"), nil
function play_game(_, _, rules) game = rules end

local function play(is_enough) -- tells how many answers it took
    local given = 0
    while not is_enough(given) do
        local answer = playing().isOpen and answers(game.right)[1]
        if answer then
            give_answer(game, answer)
            given = given + 1
        else
            wait(0.1)
        end
    end
    return given
end
local function is_over() return visible("GameSettleNode") end

go_home()
dofile(folder .. "game25/tests/play.lua")
local function coins() return ask("REQUEST_USER_INFO_C2S").otherInfo.gold end
local function place_of_day() return ask("REQUEST_TASK_LIST_C2S").tasks.items[1] end
for mode, place in ipairs { -1, place_of_day().recordId } do -- in free play, and in the day's plan
    start_game(25, 1, mode, place)
    wait(function() return visible("SingleGame25") and not is_over() end, 20) wait_gone("LoadingPage")
    local node = find("Game25Node")
    play(function() return node:IsLastRound() and playing().isOpen end)
    local before = coins()
    trouble("Late", "REQUEST_START_GAME_C2S")
    tap("Row/Teach")
    wait(0.5)
    play(is_over)
    trouble()
    wait(3)
    expect_visible("LibertyPnl")
    expect(coins() > before)
end
expect(place_of_day().finish)

for _, id in ipairs { 16, 28, 34, 35, 36, 37, 38 } do -- These show an answer before it counts.
    dofile(folder .. "game" .. id .. "/tests/play.lua")
    enter_level(id, 1)
    seed(id)
    local all = tonumber(all_at_once(1, function()
        seed(id)
        return tostring(play(is_over))
    end)[1])
    seed(id)
    play(function(given) return given == all end)
    for _ = 1, 3 do
        wait(0.3)
        press(place("Row/Teach")) lift()
    end
    play(is_over)
end
