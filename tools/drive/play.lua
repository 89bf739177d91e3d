-- The home page, as a new child comes to it
function go_home(options)
    start(options or { device = "anna" })
    wait("Consent") tap("Consent/Sure")
    wait("Guest") tap("Agreement/Box") tap("Guest")
    wait("TrainPanl") wait_gone("LoginNode")
    wait(1)
end

-- The screen before a game, from the list on the home page
function choose_game(name)
    tap("Tabs/GameListPanl")
    wait(1)
    for _ = 1, 20 do
        if pcall(tap, name) then break end
        drag({ 0, -300 }, { 0, 100 }, 0.3)
        wait(0.7)
    end
    wait("GameReadyNode/Play")
    wait(0.5)
end

-- A level without the way there
function enter_level(id, level)
    local board = "SingleGame" .. id
    local last = visible(board) and find(board)
    start_game(id, level, 1)
    if last then wait_gone(last, 10) end
    wait(board, 10) wait_gone("LoadingPage")
end

-- ---- What a game's tests/play.lua says ----
-- right and wrong give what can be done now: something to tap, or a list of such answers; none when there is nothing.
-- An answer that is a list itself is a way, along which the finger is drawn: { { card, place } } drags a card.
-- Whatever else a hand does, they do by themselves, and give nothing.

--     right = those("Game7Item", function(item) return item.isStar end)
function those(what, is_so)
    return function()
        local all = {}
        for _, one in ipairs(find_all(what)) do
            if is_so(one) then all[#all + 1] = one end
        end
        return all
    end
end

function answers(from)
    local all = from and from()
    if all == nil then return {} end
    local is_place = type(all) == "table" and type(all[1]) == "number"
    return type(all) == "table" and not is_place and all or { all }
end

function is_way(answer) return type(answer) == "table" and type(answer[1]) ~= "number" end

local function give(answer)
    if not is_way(answer) then return tap(answer) end
    press(answer[1])
    for i = 2, #answer do move(answer[i], 0.05) end
    lift()
end

-- Plays until the result is there, or, in a game that has none, until nothing is left to do.
local function play(game, is_clumsy)
    local longest, idle, errs = now() + 600, 0, is_clumsy
    while not visible("GameSettleNode") do
        if now() > longest then error("the level does not end", 2) end
        if playing().isOpen then
            local all = errs and answers(game.wrong) or {}
            if #all == 0 then all = answers(game.right) end
            if all[1] then give(all[1]) end
            errs = is_clumsy and not errs
            idle = all[1] and 0 or idle + 1
            if idle > 50 and not visible("Top/Menu") then return end
        end
        wait(0.1)
    end
    wait("LibertyPnl", 5)
end

-- Plays a game from the list to the result of each level: without a mistake, which earns three stars, and with one
-- before each right answer. Where a countdown runs it also ends by itself; elsewhere the game waits for a child that
-- does something else.
--     play_game(7, "找星星", { right = function() … end, wrong = function() … end })
function play_game(id, name, game)
    go_home()
    choose_game(name)
    tap("GameReadyNode/Play")
    wait("SingleGame" .. id) wait_gone("LoadingPage")
    play(game)
    if not visible("GameSettleNode") then -- It has no result.
        back()
        wait("GameListPanl", 5)
        return
    end
    expect_visible("太棒了！")
    expect(sent("REPORT_GAME_SETTLE_C2S"), 1)
    wait(3)
    tap("LibertyPnl/Next")
    wait_gone("GameSettleNode", 5)
    wait("SingleGame" .. id) wait_gone("LoadingPage")
    expect_visible(name .. " Lv.2")
    play(game, true)
    wait(3)
    back()
    wait("GameListPanl", 5)
    wait("2/" .. levels(id))

    enter_level(id, 1)
    wait(120)
    expect(not visible("GameSettleNode"))
    if visible("Top/Menu") then
        tap("Top/Menu")
        wait("GameMenuNode/Card/GoOn") wait(0.5)
        tap("GameMenuNode/Card/GoOn")
        wait_gone("GameMenuNode")
    end
    play(game)

    for level = 3, levels(id) do
        enter_level(id, level)
        local is_timed = playing().isTimed
        play(game)
        if not is_timed and playing().stars < 3 then
            error("level " .. level .. " has no three stars for a quick child without a mistake")
        end
        enter_level(id, level)
        play(game, true)
        if is_timed then
            enter_level(id, level)
            wait("LibertyPnl", 200)
        end
    end
end
