-- A child plays a day while the line dies again and again: each game counts in its list within a second, the next one
-- is open, and the day ends with its report.
local first, last = 1, os.getenv("LONG") and 15 or 4
if os.getenv("SEED") then first, last = tonumber(os.getenv("SEED")), tonumber(os.getenv("SEED")) end

local is_dead, turn = false, 0
local function pass(seconds)
    local ends = now() + seconds
    repeat
        if now() >= turn then
            is_dead = not is_dead
            trouble()
            if is_dead then trouble(math.random(3) == 1 and "LostAnswer" or "LostRequest") end
            turn = now() + (is_dead and 0.5 + math.random() * 2.5 or 2 + math.random() * 12)
        end
        wait(0.05)
    until now() >= ends
end
local function reach(name, seconds)
    local ends = now() + seconds
    while not visible(name) do
        if now() > ends then error(name .. " does not come\n" .. tree()) end
        pass(0.05)
    end
end

local courses = {
    { list = "GameTaskListNode", games = 3, report = "GrowthReportNode" },
    { list = "GameMoreListNode", games = 4, report = "View/List/Games", isCamp = true },
}
for seed = first, last do
    for _, course in ipairs(courses) do
        trouble()
        go_home { device = course.list .. seed, seed = seed }
        math.randomseed(seed)
        turn = 0
        if course.isCamp then tap("Switch/Camps") pass(0.7) end
        tap(course.isCamp and "Camps/Panel/Thinking" or "Today/Panel/Start")
        reach(course.isCamp and "Game1/Now" or "Video/Now", 15)
        pass(1)
        if visible("Road/Hand") then tap { 0, -700 } pass(0.5) end
        if not course.isCamp then
            tap("Road/Video")
            reach("VideoPlayUPNode", 5) pass(1)
            back()
            reach("Video/Done", 1)
        end
        for game = 1, course.games do
            reach("Game" .. game .. "/Now", 1) pass(0.5)
            tap("Road/Game" .. game)
            reach("GameReadyNode/Play", 5) pass(0.5)
            if visible("GameReadyNode/Guide") then tap { 0, 0 } pass(0.5) end
            tap("GameReadyNode/Play")
            while not (playing() and playing().isOpen) do pass(0.1) end
            end_play(2, false)
            reach("LibertyPnl", 5) pass(0.5 + math.random() * 2)
            back()
            reach(course.list, 10)
            while visible("LoadingPage") do pass(0.05) end
            reach("Game" .. game .. "/Done", 1)
        end
        reach(course.report, 15)
    end
end
trouble()
