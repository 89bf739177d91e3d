-- Wheels, cards, levels and the ring under fingers that are quick, slow, two at a time, or lose what they held.
start { screen = "Gallery/Widgets" }
local function turn() drag({ 500, -900 }, { -300, -900 }, 0.2) wait(1) end

tap("Again")
wait(0.1)
expect(find("Panel/Pop").scale.x < 1)
wait(1.5)
expect(find("Panel/Pop").scale.x, 1)

-- Tabs, toggles and a red dot. What is let go outside, or hidden under the finger, was not tapped.
turn()
tap("Tabs/Month")
wait(1)
expect_visible("86 颗星星")
expect(find("Tabs/Line").at.x, 280)
press("Tabs/Day")
move({ -280, 300 }, 0.2)
lift()
expect_visible("86 颗星星")
tap("Friends/Panda")
tap("Friends/Rabbit")
expect(not visible("Rabbit/Mark"))
expect_visible("Panda/Mark")
expect_visible("Bell/Dot")
press("Bell")
local row = find("Choices/Row")
row.isActive = false
wait(0.2)
row.isActive = true
lift()
wait(0.2)
expect_visible("Bell/Dot")
expect(find("Bell").scale.x, 1)
tap("Bell")
expect(not visible("Bell/Dot"))

turn()
tap("Guide")
wait(0.1)
expect(sounds()[1].clip, "NuviAudio")
expect(find("Guide/Mouth").scale.y < 1)
wait(6)
expect(find("Guide/Mouth").scale.y, 1)
expect_visible("Bars/Five")
turn()

-- Only what the mask leaves free can be tapped.
tap("Show")
for _, free in ipairs { "Panel/Pie", "Net/Chart", "Colours/Bar", "Colours/Ring" } do
    expect_visible("Mask")
    tap(free)
end
expect(not visible("Mask"))

-- What stands in the middle of a view
local function middle(view)
    local centre = find(view):WorldAt()
    for _, one in ipairs(find(view .. "/List"):Children()) do
        local at = one:WorldAt()
        if math.abs(at.x - centre.x) < 1 and math.abs(at.y - centre.y) < 1 then return one.name end
    end
end
turn()
local before = middle("Friends")
drag({ 100, 300 }, { 60, 300 }, 0.1) -- a flick
wait(0.5)
expect(middle("Friends") ~= before)
before = middle("Friends")
press({ 100, 300 }, 1)
press({ -100, 400 }, 2)
move({ -300, 300 }, 0.4, 1)
move({ 300, 400 }, 0.4, 2) -- does not pull it back
lift(1)
lift(2)
wait(0.5)
expect(middle("Friends") ~= before)

expect(middle("Levels/View"), "0")
drag({ 200, -700 }, { -100, -700 }, 0.4)
wait(0.6)
expect(middle("Levels/View"), "1")

-- A wheel rests on a number, also when it was hidden under the finger.
turn()
expect(middle("Hours/View"), "08")
press({ -215, -330 })
move({ -215, -170 }, 0.2)
local page = find("Wheels")
page.isActive = false
wait(0.2)
page.isActive = true
lift()
wait(1)
expect(tonumber(middle("Hours/View")) > 8)
drag({ 215, -330 }, { 215, 0 }, 0.1)
wait(3)
expect(middle("Minutes/View"))

-- The ring is turned the way it asks, in one go.
local ring = find("Wheels/Ring")
local function around(degrees)
    local angle = math.rad(90 - degrees)
    return { ring.at.x + 236 * math.cos(angle), ring.at.y + 236 * math.sin(angle) }
end
local function follow(from, to)
    press(around(from))
    for step = 1, 12 do move(around(from + (to - from) * step / 12), 0.05) end
    local filled = find("Ring/Fill").filled
    lift()
    return filled
end
expect_visible("顺时针")
expect(follow(0, -180), 0)
expect_visible("逆时针")
expect(follow(0, -357) > 0.95)
