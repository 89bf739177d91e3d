-- Fingers, the back key, calls and lost networks at random, from the home page into games and out again. Whatever fails
-- in the app fails here, and at the end it can still be played.
local seed = tonumber(os.getenv("SEED") or 1)
math.randomseed(seed)
local function begin()
    start { device = "anna", seed = seed }
    seed = seed + 1 -- After it has quit the walk goes another way.
    wait(function() return visible("Consent/Sure") or visible("MainPage") end, 30)
    if visible("Consent/Sure") then
        tap("Consent/Sure")
        wait("Guest")
        tap("Agreement/Box")
        tap("Guest")
    end
    wait("MainPage", 30)
end
begin()

local held = {}
local function place() return { math.random(-540, 540), math.random(-960, 960) } end
for _ = 1, os.getenv("LONG") and 5000 or 600 do
    local finger, deed = math.random(2), math.random(40)
    if held[finger] and deed <= 20 then
        move(place(), math.random() / 5, finger)
    elseif held[finger] then
        lift(finger)
        held[finger] = false
    elseif deed <= 34 then
        press(place(), finger)
        held[finger] = deed <= 10
        if not held[finger] then lift(finger) end
    elseif deed <= 36 then
        back()
    elseif deed == 37 then
        network(false)
    elseif deed <= 39 then
        network(true)
    else
        focus(false)
        held = {}
        focus(true)
    end
    wait(math.random() / 2)
    if has_quit() then
        held = {}
        begin()
    end
end

network(true)
for finger in pairs(held) do if held[finger] then lift(finger) end end
for _ = 1, 12 do -- Wherever it is, the back key leads home.
    wait(3)
    if visible("MainPage") and not visible("GameReadyNode") then break end
    if visible("AlertTip/Panel/Sure") then
        tap("AlertTip/Panel/Sure")
    elseif visible("GameMenuNode/Card/Leave") then
        tap("GameMenuNode/Card/Leave")
    else
        back()
    end
    if has_quit() then begin() end
end
expect_visible("MainPage")
