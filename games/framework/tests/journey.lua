-- The levels of a game with a network, without one, and with an answer that takes long: the same are open, the same one is
-- framed, and the frame never leaps.
local function look(seconds) -- how many are open, and all that were ever framed
    local framed, is_open = {}, 0
    local ends = now() + seconds
    while now() < ends do
        is_open = 0
        for _, item in ipairs(find_all("NewGameLvItem")) do
            if not item.Lock.isActive then is_open = is_open + 1 end
            if item:IsSelect() and framed[#framed] ~= item.lv.text then framed[#framed + 1] = item.lv.text end
        end
        wait(0.1)
    end
    return is_open, table.concat(framed, ",")
end
local function leave()
    if visible("AlertTip") then tap("AlertTip/Panel/Sure") wait_gone("AlertTip") end
    back()
    wait_gone("GameReadyNode")
end
local function expect_same(name, open, framed)
    for _, way in ipairs { "online", "late", "offline" } do
        if way == "late" then trouble("Late", "REQUEST_GAME_LEVEL_RECORD_C2S", 1) end
        if way == "offline" then network(false) end
        choose_game(name)
        local is_open, is_framed = look(way == "late" and 7 or 2)
        expect(way .. " " .. is_open, way .. " " .. open)
        expect(way .. " " .. is_framed, way .. " " .. framed)
        leave()
        network(true)
        trouble()
        wait(1)
    end
end

-- A child of nine, and a game that was never looked at
go_home { device = "anna" }
local year = 31556952
ask("REQUEST_RESET_USER_INFO_C2S",
    string.format('{"simpleInfo": {"birthday": %d}}', 1000 * math.floor(os.time { year = 2026, month = 3, day = 2 } - 9 * year)))
start { page = "LoginPage", device = "anna" }
wait("TrainPanl/View") wait(1)
network(false)
choose_game("喂小鱼")
local open, framed = look(2)
expect(open > 10 and tonumber(framed) > 10)
leave()
network(true)
wait(1)
expect_same("喂小鱼", open, framed)

-- What was won in the day's plan leads on, in the car, too.
local place = ask("REQUEST_TASK_LIST_C2S").tasks.items[1]
start_game(place.gameId, 1, 2, place.recordId)
wait("SingleGame" .. place.gameId, 10) wait_gone("LoadingPage")
local level = playing().level
end_play(3, false)
wait("LibertyPnl") wait(2)
change_page("MainPage", false, false)
wait("TrainPanl/View") wait_gone("LoadingPage") wait(1)
local name = SingleGameManager.Instance():GetGameName(tostring(place.gameId))
network(false)
choose_game(name)
open, framed = look(2)
expect(framed, tostring(level + 1))
leave()
network(true)
wait(1)
expect_same(name, open, framed)
