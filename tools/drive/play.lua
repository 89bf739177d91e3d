-- The home page, as a child comes to it that has been shown around
function go_home(options)
    start(options or { device = "anna" })
    wait("Consent") tap("Consent/Sure")
    wait("Guest") tap("Agreement/Box") tap("Guest")
    wait("TrainPanl") wait_gone("LoginNode")
    wait(1)
end

-- Wins these places of a day's plan (or of a camp's, mode 5) on the server, a minute each, without playing them.
function win_places(places, mode, stars)
    for _, place in ipairs(places) do
        local play = ('{"gameId": %d, "gameMode": %d, "gameLevel": '):format(place.gameId, mode or 2)
        local started = ask("REQUEST_START_GAME_C2S", play .. ('1, "isTeach": false, "taskRecordId": %d}'):format(place.recordId))
        wait(60)
        ask("REPORT_GAME_SETTLE_C2S", play .. ('%d, "gameRecordId": %d, "star": %d, "success": true, "playTime": 60}'):format(started.gameLevel, started.gameRecordId, stars or 2))
    end
end

-- What 亮亮 asks a new child (start { isNew = true }), answered with the second card each time
function answer_questions()
    wait("Start/Friend", 30) tap { 0, 0 } -- leads on at once
    wait("Start/Hand") tap("Start/Ready")
    for _, step in ipairs { "Sex", "School", "Reading" } do
        wait(step .. "/Answers") wait_still()
        tap(step .. "/Answers/Two")
    end
    wait("Training/Yes") wait_still() tap("Training/Yes")
end

-- The screen before a game, from the list on the home page
function choose_game(name)
    tap("Tabs/GameListPanl")
    wait(1)
    for _ = 1, 20 do
        if pcall(function() tap(find(name, find("GameListPanl"))) end) then break end -- A tab may have that name, too.
        drag({ 0, -300 }, { 0, 100 }, 0.3)
        wait_still() -- A tap on a list that moves only stops it.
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
-- Whatever else a hand does, they do by themselves, and give nothing; or they give a function that does it, so that a
-- child takes its time before it, and may err. It can also do nothing.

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

function place(at) -- of a thing, a name, {120, -40} or {x = 120, y = -40}
    if type(at) == "table" then return { x = at.x or at[1], y = at.y or at[2] } end
    return place_of(type(at) == "string" and find(at) or at)
end

local function towards(from, to) -- the direction, and how far it is
    local x, y = to.x - from.x, to.y - from.y
    local far = math.sqrt(x * x + y * y)
    return x / math.max(far, 1e-3), y / math.max(far, 1e-3), far
end

-- Draws the finger along a way, so many points a second. What it steers keeps away from what `avoid` gives.
function draw(way, speed, avoid, steered)
    local room, ends, frame = 440, now() + 30, 1 / 60
    local finger = place(way[1])
    if avoid and type(way[1]) == "userdata" then steered = way[1] end
    press(way[1])
    for i = 2, #way do
        local at, far, moved = finger, math.huge, now()
        while far > 0.1 and now() < ends and not visible("GameSettleNode")
            and (type(way[i]) ~= "userdata" or visible(way[i])) do
            local begin, step, x, y = now(), speed * frame
            if steered and visible(steered) then -- The eye is on that, which may have stayed behind the finger.
                local is = place(steered)
                if select(3, towards(at, is)) > 1 then moved = now() end
                if now() - moved > 0.8 then -- It goes no further; who dares, gets past.
                    if not avoid then break end
                    avoid, moved = nil, now()
                end
                at = is
            end
            x, y, far = towards(at, place(way[i]))
            local move_x, move_y = x * math.min(step, far), y * math.min(step, far)
            for _, thing in ipairs(answers(avoid)) do
                local away_x, away_y, near = towards(place(thing), at)
                local push = thing == way[i] and 0 or 2 * math.min(step, far) * math.max(0, 1 - near / room)
                -- A little sideways, so that it gets round what lies in the way
                move_x, move_y = move_x + (away_x - away_y / 2) * push, move_y + (away_y + away_x / 2) * push
            end
            finger = { x = finger.x + move_x, y = finger.y + move_y }
            if not steered then at = finger end
            move(finger, 0)
            frame = now() - begin
        end
    end
    lift()
end

-- Rolls the first of these along the others by tilting the phone: so many g, looked at anew every so many seconds.
function roll(way, strength, late)
    local ends = now() + 30
    for i = 2, #way do
        local x, y, far = towards(place(way[1]), place(way[i]))
        while far > 25 and now() < ends and playing().isOpen do
            tilt { x * strength, y * strength, -0.9 }
            wait(late)
            x, y, far = towards(place(way[1]), place(way[i]))
        end
    end
    tilt { 0, 0, -1 }
end

function amount(game, what, answer) -- The game says it as a number or a function.
    local value = game[what]
    if type(value) == "function" then value = value(answer) end
    return value or 0
end

function taps_of(game, answer) return math.max(1, amount(game, "taps", answer)) end -- so many it wants

function give_answer(game, answer) -- at once, and without a slip
    if type(answer) == "function" then return answer() end
    if not is_way(answer) then
        for _ = 1, taps_of(game, answer) do tap(answer) end
        return
    end
    if game.tilts then return roll(answer, 0.7, 0) end
    draw(answer, 4000, game.avoid)
end

-- Nobody can tell a wrong answer that looks just like a right one, unless the game says that the difference lies
-- elsewhere: in what is kept in mind, planned, or turned there. What moves is looked at for a moment.
local function expect_difference(game, wrong)
    for _, what in ipairs { "places", "cards", "ahead", "turns" } do
        if amount(game, what, wrong) > 0 then return end
    end
    local rights = answers(game.right)
    for _, right in ipairs(rights) do
        if type(right) ~= "userdata" or type(wrong) ~= "userdata" or right == wrong then return end
    end
    for _, right in ipairs(rights) do
        local longest = now() + 1
        while visible(right) and visible(wrong) and alike(right, wrong) do
            if now() > longest then
                error("a right and a wrong answer look alike: " .. look(wrong).sprite .. " " .. look(wrong).text)
            end
            wait(0.1)
        end
    end
end

-- The screen is looked at with and without what is touched, until that is noticed once on the level: else a game whose
-- board lies behind its background would be played to its end.
local is_noticed, unseen = true, false
local function watch_touches() -- until the variable that holds what this gives ends
    local own = { tap = tap, press = press }
    for name, touch in pairs(own) do
        _G[name] = function(at, ...)
            if not is_noticed and playing().isOpen then
                is_noticed = noticed(at)
                unseen = not is_noticed -- A banner may cover the first one.
            end
            return touch(at, ...)
        end
    end
    return setmetatable({}, { __close = function() tap, press = own.tap, own.press end })
end
local function expect_noticed()
    is_noticed = true
    if unseen then error("nothing can be seen of what was touched on level " .. playing().level) end
end

-- Plays until the result is there, or, in a game that has none, until nothing is left to do.
local function play(game, is_clumsy)
    is_noticed, unseen = is_clumsy, false
    local _ <close> = watch_touches()
    local longest, idle, errs = now() + 600, 0, is_clumsy
    while not visible("GameSettleNode") do
        if now() > longest then
            local is = playing()
            error(("level %d does not end; counted as right: %d, as wrong: %d"):format(is.level, is.right, is.wrong), 2)
        end
        if playing().isOpen then
            local all = errs and answers(game.wrong or game.never) or {}
            if all[1] then expect_difference(game, all[1]) end
            if #all == 0 then all = answers(game.right) end
            if all[1] and playing().isOpen then give_answer(game, all[1]) end
            if all[1] then errs = is_clumsy and not errs end
            idle = all[1] and 0 or idle + 1
            if idle > 50 and not visible("Top/Menu") then return expect_noticed() end
        end
        wait(0.1)
    end
    wait("LibertyPnl", 5)
    expect(playing().seconds > 0)
    expect_noticed()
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
    if visible("GameSettleNode") and not game.runs then error("level 1 ends although nobody plays") end
    if visible("Top/Menu") and not visible("GameSettleNode") then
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
        if game.avoid and playing().stars < 3 then -- What moves in its way may trap the best hand, but not twice.
            enter_level(id, level)
            play(game)
        end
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

-- The parents' gate: its ring, once round
function turn_ring()
    local ring, at = find("ParentsVerifyNode").mAnnularSlider, place_of(find("ParentsVerifyNode/Ring"))
    press { at.x, at.y + 236 }
    for i = 1, 72 do
        if not visible("ParentsVerifyNode/Ring") then break end
        local angle = math.rad(i * 5) * (ring.clockwise and 1 or -1)
        move({ at.x + 236 * math.sin(angle), at.y + 236 * math.cos(angle) }, 0.02)
    end
    lift()
end
