-- Where no tilt is told, as in a browser at home, four keys roll the ball while a finger holds them.
go_home()
enter_level(37, 1)
local garden = find("Game37MapManager")
wait(function() return garden.isPlaying end, 10)
expect_visible("Hint/Keys")
expect(visible("Hint/Phone"), false)
wait(1) picture("keys.png")

local ways = { { "Up", -garden.columns }, { "Right", 1 }, { "Down", garden.columns }, { "Left", -1 } }
local start
for i, item in ipairs(garden.AllItems) do
    if item.select.isActive then start = i end
end
for _, way in ipairs(ways) do
    local name, beside = way[1], garden.AllItems[start + way[2]]
    if beside and not beside.isShow then
        press("Keys/" .. name)
        wait(function() return beside.select.isActive end, 5)
        picture("held.png")
        lift()
        local at = place(garden.startObj)
        wait(0.5)
        expect(place(garden.startObj).x, at.x)
        expect(place(garden.startObj).y, at.y)
        break
    end
end

tilt { 0, 0, -1 } -- It comes after all.
wait_gone("Hint/Keys", 1)
expect_visible("Hint/Phone")

-- The tutorial shows that a key is held: the hand keeps it down until a finger does.
go_home { device = "hand" }
choose_game("滚球迷宫")
tap("GameReadyNode/Teach")
wait("Game37Teaching/Step2", 10)
wait("Finger", 5)
wait(1) picture("hand.png")
local rolls = find("Ball")
local from = place(rolls).x
press("Keys/Right")
wait_gone("Finger", 0.1)
wait(1)
expect(not visible("Finger"))
expect(place(rolls).x > from + 20)
wait("太棒了！", 20)
