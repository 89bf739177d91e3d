-- Each thumb steers its own car, whatever the other one does.
go_home()
enter_level(14, 12)
wait(function() return playing().isOpen end, 10)
wait(0.5)
local cars = find("Game14Road").cars
local function lanes() return cars[1].lane, cars[2].lane end
local left, right = lanes()
local function expect_turned(left_turned, right_turned)
    local now_left, now_right = lanes()
    expect(now_left ~= left, left_turned)
    expect(now_right ~= right, right_turned)
end

press({ -500, -300 }, 1) -- on the meadow, and it rests there
wait(0.3)
expect_turned(true, false)
press({ 100, 200 }, 2)
wait(0.05)
lift(2)
expect_turned(true, true)
press({ 100, 200 }, 2) -- a finger that trembles
wait(0.05)
lift(2)
expect_turned(true, true)
wait(0.3)
press({ -100, 200 }, 2) -- the other thumb on the left road
wait(0.05)
expect_turned(false, true)
