-- A new child comes into the house: it taps and swipes where a hand points, and anywhere else, while answers get lost.
-- There is always something to tap.
local long = os.getenv("LONG")
local first, last, steps = 5, long and 30 or 6, long and 120 or 50
if os.getenv("SEED") then first, last = tonumber(os.getenv("SEED")), tonumber(os.getenv("SEED")) end

local idle = 0 -- since when nothing could be tapped
local function pass(seconds)
    for _ = 1, math.ceil(seconds / 0.25) do
        wait(0.25)
        if can_tap() or has_quit() then idle = now() end
        if now() - idle > 5 then error("nothing to tap for 5 s\n" .. tree()) end
    end
end

local function enter(seed, isNew)
    start { device = "new" .. seed, seed = seed, isNew = isNew }
    math.randomseed(seed, isNew and 1 or 2)
    idle = now()
    wait(function() return visible("Consent/Sure") or visible("MainPage") end, 30)
    if visible("Consent/Sure") then
        tap("Consent/Sure") wait("Guest") tap("Agreement/Box") tap("Guest")
        answer_questions()
    end
    wait("MainPage", 30)
    idle = now()
end

local function anywhere() return { x = math.random(-500, 500), y = math.random(-900, 900) } end
local function pointed_at()
    local hands = {}
    for _, hand in ipairs(find_all("Hand")) do
        if visible(hand) then hands[#hands + 1] = hand end
    end
    return #hands > 0 and hands[math.random(#hands)]:WorldAt()
end

local kinds = { "Late", "LostRequest", "LostAnswer", "CutAnswer", "Refused", "EmptyAnswer", "Repeated" }
for seed = first, last do
    enter(seed, true)
    for _ = 1, steps do
        trouble()
        if math.random(4) == 1 then trouble(kinds[math.random(#kinds)], nil, math.random(3)) end
        local at = math.random(3) > 1 and pointed_at() or anywhere()
        press { at.x, at.y }
        if math.random(3) == 1 then
            local way = ({ { -400, 0 }, { 400, 0 }, { 0, -500 }, { 0, 500 } })[math.random(4)]
            move({ at.x + way[1], at.y + way[2] }, 0.2)
        end
        lift()
        pass(math.random() * 3)
        if has_quit() then enter(seed) end
    end
end
trouble()
