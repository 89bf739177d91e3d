-- What a child has painted is kept, also when the phone ends the app in the middle of it.
go_home()
start_game(33, 5, 1)
wait("SingleGame33", 10) wait_gone("LoadingPage")
wait(0.5)
expect_visible("熊猫") -- The picture of that level stands in front.

local function cells() return find("Canvas/View/Move/Cells").Game33MapManager end
local function first_shown()
    for number = 0, cells():Count() - 1 do
        if cells():IsShown(number) then return number end
    end
end
tap("Row/Select") wait(0.6)
local cell = first_shown()
local pale = cells():ColorOf(cell)
tap(cells():PlaceOf(cell))
local painted = cells():ColorOf(cell)
expect(painted ~= pale)

tap("Tools/Undo") -- A tap counts as two steps.
expect(cells():ColorOf(cell), painted)
tap("Tools/Undo")
expect(cells():ColorOf(cell), pale)
tap(cells():PlaceOf(cell))

-- Two fingers make it larger, and paint nothing; a hand that rests beside it hinders nobody.
press({ -100, 200 }, 1) press({ 100, 200 }, 2)
move({ -300, 200 }, 0.2, 1) move({ 300, 200 }, 0.2, 2)
lift(1) lift(2)
wait(0.3)
expect(find("Canvas/View/Move").scale.x > 1.2)
expect(cells():IsWaiting(cell), false)
tap("Tools/Smaller") tap("Tools/Smaller") tap("Tools/Smaller") tap("Tools/Smaller") tap("Tools/Smaller")
expect(math.abs(find("Canvas/View/Move").scale.x - 0.9) < 0.001)
local beside = { 0, -370 }
press(beside, 2)
local other = cell + 1
tap(cells():PlaceOf(other))
lift(2)
expect(cells():IsWaiting(other), false)

pause(true) -- The phone ends it there.
start { device = "anna" }
wait("TrainPanl", 10)
wait(1)
start_game(33, 2, 4) -- what the training page's button does
wait("SingleGame33", 10) wait_gone("LoadingPage")
wait(0.5)
expect_visible("熊猫")
tap("Row/Select") wait(0.6)
expect(cells():ColorOf(cell), painted)
expect(cells():IsWaiting(other), false)

tap("Tools/Clear") wait("确定") wait(0.3) tap("确定") wait(0.5)
expect(cells():IsWaiting(cell))
tap("Tools/Undo")
expect(cells():IsWaiting(cell)) -- There is no way back.

-- Pressed twice, `back` closes the picture, and not the game.
tap("Scenery/Back") back()
wait(0.6)
expect_visible("Row/Select")

-- From the list a picture comes forward, and goes back there.
tap("Row/Top/All") wait("List/Tabs/Two") wait(0.4)
tap("List/Tabs/Two") wait(0.4)
tap("火箭") wait(0.6)
tap(cells():PlaceOf(first_shown()))
back() wait(0.6)
expect_visible("List/Tabs/Two")
back() wait(0.5)
expect_visible("Row/Select")
expect(find("Row/Name/Word").Label.text, "火箭")
back()
wait_gone("SingleGame33", 5)
