-- A child that scribbles on from the golden knob does not open the gate; a parent's clumsy hand does, at the second try
-- at the latest.
local function place(ring, angle, away)
    return { ring.x + away * math.sin(angle), ring.y + away * math.cos(angle) }
end

local function scribble(ring) -- round and round, or to and fro in long arcs
    local angle, way, speed = 0, math.random(2) == 1 and 1 or -1, 0.1 + 0.25 * math.random()
    local left = math.random(2) == 1 and 99 or 1 + 6 * math.random()
    for step = 1, math.random(20, 200) do
        angle, left = angle + way * speed, left - speed
        if left < 0 then way, left = -way, 1 + 6 * math.random() end
        move(place(ring, angle, 236 + 60 * math.sin(step * 0.7)), 0.04)
    end
end

local function turn(ring) -- an egg instead of a circle, with a shaking hand that stops too early or too late
    local way = find("ParentsVerifyNode").mAnnularSlider.clockwise and 1 or -1
    local steps, whole, egg = math.random(30, 120), math.rad(345 + 60 * math.random()), 20 + 50 * math.random()
    for step = 1, steps do
        local angle = whole * step / steps
        move(place(ring, way * (angle + 0.08 * math.sin(step * 1.3)), 236 + egg * math.sin(2 * angle)), 0.03)
    end
end

local failures = all_at_once(40, function(i)
    math.randomseed(i)
    go_home {}
    tap("Tabs/MyPanl") wait(1)
    tap("Settings/Time") wait("ParentsVerifyNode/Ring") wait_still()
    local isParent, ring = i % 4 == 0, place_of(find("ParentsVerifyNode/Ring"))
    for _ = 1, 2 do
        if not visible("ParentsVerifyNode/Ring") then break end
        press(place(ring, 0, 236))
        local draw = isParent and turn or scribble
        draw(ring)
        lift() wait(0.5)
    end
    wait(1)
    return visible("SelectTimeLimitPanl/Paper") == isParent and "" or (isParent and "parent " or "child ") .. i
end)
expect(table.concat(failures), "")
