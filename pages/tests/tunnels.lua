-- A child plays while answers of every kind get lost, come late, cut, empty or garbled, and the app ends in between.
-- What the server holds in the end is what the child did, and there is always something to tap.
local long = os.getenv("LONG")
local first, last, plays = 1, long and 8 or 2, long and 15 or 12
if os.getenv("SEED") then first, last = tonumber(os.getenv("SEED")), tonumber(os.getenv("SEED")) end

local idle = 0 -- since when nothing could be tapped
local function pass(seconds)
    for _ = 1, seconds / 0.25 do
        wait(0.25)
        if can_tap() or not visible("Pages") then idle = now() end
        if now() - idle > 5 then error("nothing to tap for 5 s\n" .. tree()) end
    end
end

-- Whatever the screen asks, a child taps on.
local function go_on()
    for _, button in ipairs { "ChooseTip/Panel/Sure", "AlertTip/Panel/Sure", "Consent/Sure" } do
        if visible(button) then tap(button) return end
    end
    if visible("Guest") then
        if not visible("Agreement/Box/Tick") then tap("Agreement/Box") end
        tap("Guest")
    end
end
local function reach(name, seconds)
    local ends = now() + seconds
    while not visible(name) or visible("LoadingPage") do
        if now() > ends then error(name .. " does not come\n" .. tree()) end
        go_on()
        pass(0.5)
    end
end
local starts = 0
local function enter(seed, device)
    starts = starts + 1
    start { device = device, seed = seed }
    math.randomseed(seed, starts) -- A start begins the same row of numbers again.
    idle = now()
    reach("MainPage", 60)
end

local function gold() return ask("REQUEST_USER_INFO_C2S").otherInfo.gold end

local kinds = { "Late", "LostRequest", "LostAnswer", "CutAnswer", "Garbage", "Refused", "EmptyAnswer", "Repeated" }
for seed = first, last do
    math.randomseed(seed)
    local device, best = "tunnel" .. seed, {}
    trouble()
    enter(seed, device)
    local coins = gold()
    for _ = 1, plays do
        trouble()
        for _ = 1, math.random(0, 2) do
            local message = math.random(3) == 1 and "REQUEST_START_GAME_C2S" or math.random(2) == 1 and "REPORT_GAME_SETTLE_C2S" or nil
            trouble(kinds[math.random(#kinds)], message, math.random(4))
        end
        if math.random(5) == 1 then
            enter(seed, device) -- The battery was empty, or the parents closed it.
        end
        local level, stars = math.random(8), math.random(0, 3)
        start_game(1, level, 1)
        reach("SingleGame1", 20)
        end_play(stars, false)
        if stars > 0 then
            coins = coins + 2 * stars - 1
            best[level] = math.max(best[level] or 0, stars)
        end
        reach("LibertyPnl", 20)
        pass(math.random() * 4)
        if math.random(6) == 1 then
            enter(seed, device)
        else
            back()
            reach("MainPage", 20)
        end
    end

    trouble()
    enter(seed, device) -- What was kept leaves now.
    pass(12)
    expect(gold(), coins)
    local held = {}
    for _, level in ipairs(ask("REQUEST_GAME_LEVEL_RECORD_C2S", '{"gameId":1}').enableLevels) do
        if level.star > 0 then held[level.gameLevel] = level.star end
    end
    for level = 1, 8 do expect(held[level], best[level]) end
end
