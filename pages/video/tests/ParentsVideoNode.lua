-- Courses for parents: one is watched in part, goes on there the next time, and leads to the next one.
go_home()
open_node("ParentsVideoNode")
wait("(共6节)")
wait_still()
picture("courses.png")
local node = find("ParentsVideoNode")
local function watched(course) return ask("REQUEST_PARENT_COURSE_LIST_C2S").parentCourse[course] end
tap("陪孩子玩游戏")
wait(function() return node.film:Position() > 6 end, 12)
tap("Screen/Click")
wait(0.3)
picture("playing.png")
tap("Screen/Click")
wait("Screen/Pause")
picture("paused.png")
tap("Buttons/Courses/Button")
wait("List/Sheet") wait(0.5)
picture("list.png")
back()
wait_gone("List/Sheet")
expect_visible("Screen/Pause")
local function seek(x) drag("Seek/Track/Knob", { x, find("Seek/Track/Knob"):WorldAt().y }, 0.5) end
seek(0) -- the middle
tap("Player/Top/Back")
wait_gone("Player")
wait(0.5)
local middle = watched(2).watchTime
expect(middle > 30 and middle < 37)

-- Its end, and a button, lead to the next one. The table knows how long each is.
tap("陪孩子玩游戏")
wait(function() return node.film:Position() > middle end, 3)
tap("Screen/Click")
seek(345)
wait(function() return node.Title.text == "睡前安静时光" end, 5)
for _ = 1, 6 do
    local told = node.allTime.text
    wait(function() return node.film:IsReady() end, 5)
    expect(node.allTime.text, told)
    tap("Buttons/Next/Button")
    wait(0.1)
end
expect(node.Title.text, "睡前安静时光")
tap("Buttons/Last/Button")
wait(function() return node.film:Position() > 1 end, 5)
focus(false) -- The app may not come back.
wait(1)
expect(watched(2).isFinish and watched(2).watchTime, 1)
focus(true)

-- What is watched without a network is told later; a film that was not seen before can't come.
network(false)
wait(2)
back()
wait_gone("Player")
start { device = "anna" }
wait("TrainPanl", 30) wait(3)
expect(watched(2).watchTime >= 3)
go_home { device = "far" }
open_node("ParentsVideoNode")
wait("屏幕时间") wait_still()
network(false)
tap("屏幕时间")
wait("现在连不上网络，请检查网络后再试。", 12)
expect(not visible("Player/Top"))

-- No answer comes.
network(true)
go_home { device = "unlucky" }
trouble("LostAnswer", "REQUEST_PARENT_COURSE_LIST_C2S", 9)
open_node("ParentsVideoNode")
wait("课程还没有来", 5)
picture("none.png")
back()
wait_gone("ParentsVideoNode")
trouble()

-- Who falls asleep over it: the clock ends the player.
go_home { device = "asleep" }
open_node("ParentsVideoNode")
wait("陪孩子玩游戏") wait(1)
tap("陪孩子玩游戏")
wait(1)
tap("Buttons/Sleep/Button")
wait(0.5)
back() -- closes the clock alone
wait(0.3)
expect_visible("Player/Top")
tap("Buttons/Sleep/Button")
wait(0.5)
tap("Clock/Panel/Start")
wait(0.3)
tap("Screen/Click") wait(0.5) tap("Screen/Click") wait("Screen/Pause")
wait(50)
expect_visible("Player/Top")
wait(12)
expect(not visible("Player/Top"))
expect(#sounds(), 0)
