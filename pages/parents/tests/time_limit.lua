-- The gate, the limit, and the lock that a child cannot get past
local function choose(entry)
    wait("SelectTimeLimitPanl/Paper") wait_still()
    local wheel = find("SelectTimeLimitPanl/Paper/Wheel")
    for _ = 1, 30 do
        local off = place_of(find("List/" .. entry)).y - place_of(wheel).y
        if math.abs(off) < 20 then break end
        drag({ 0, 35 }, { 0, 35 - math.max(-220, math.min(220, off)) }, 0.5)
        wait_still() wait(0.5)
    end
    picture("wheel.png")
    tap("SelectTimeLimitPanl/Paper/Sure")
    wait_gone("SelectTimeLimitPanl")
end

go_home()
tap("Tabs/MyPanl") wait(1)
tap("Settings/Time")
wait("ParentsVerifyNode/Ring") wait_still()
picture("gate.png")
back() -- A child gives up.
wait_gone("ParentsVerifyNode")
expect(not visible("SelectTimeLimitPanl"))

-- Nor does it get in by scribbling: after two strokes it begins anew.
local function scribble(seconds)
    local at, angle = place_of(find("ParentsVerifyNode/Ring")), 2
    press { at.x + 236 * math.sin(angle), at.y + 236 * math.cos(angle) }
    for i = 1, seconds * 20 do
        angle = angle + (i // 60 % 2 == 0 and 0.25 or -0.25)
        move({ at.x + 236 * math.sin(angle), at.y + 236 * math.cos(angle) }, 0.05)
    end
    lift()
end
tap("Settings/Time")
wait("ParentsVerifyNode/Ring") wait_still()
scribble(30)
expect_visible("ParentsVerifyNode/Ring")
scribble(30)
wait_gone("ParentsVerifyNode") wait_gone("SimpleTip", 5)
expect(not visible("SelectTimeLimitPanl"))

tap("Settings/Time")
wait("ParentsVerifyNode/Ring") wait_still()
turn_ring()
wait("SelectTimeLimitPanl/Paper")
back()
wait_gone("SelectTimeLimitPanl")
tap("Settings/Time")
wait("ParentsVerifyNode/Ring") wait_still()
turn_ring()
choose("15")

-- Time in the background does not count, and whoever ends the app gets no more of it. Who is signed out by a parent, for
-- another child, begins anew.
wait(400)
focus(false) wait(600) focus(true)
start { device = "anna" }
wait("TrainPanl", 30)
wait(200)
open_node("ParentsControlNode") wait_still()
drag({ 0, -600 }, { 0, 700 }, 0.3) wait_still()
tap("Leave/Exit") wait("确定") tap("确定")
wait("Ways/Guest", 20) wait_still() tap("Ways/Guest")
wait("MainPage", 20) wait_gone("LoginNode")
expect(not visible("TimeLimitNode"))

-- In the middle of a game: it stands still below the lock and its gate, and goes on.
start_game(1, 3, 2)
wait(320)
expect(not visible("TimeLimitNode"))
wait("TimeLimitNode/Verify", 600)
local heard = {}
for _, sound in ipairs(sounds()) do heard[#heard + 1] = sound.clip end
expect(table.concat(heard, " "), "TimeIsUp")
wait_still()
picture("lock.png")
back() wait(600)
expect_visible("TimeLimitNode")
expect(#sounds(), 0)
tap("TimeLimitNode/Verify")
wait("ParentsVerifyNode/Ring") wait(600)
turn_ring()
wait_gone("TimeLimitNode") wait(1)
expect(playing().isOpen)
wait(800)

-- A film stands still, too, and goes on alone.
start { device = "anna" }
wait("TrainPanl", 30) wait(1)
open_node("ParentsVideoNode") wait("(共6节)") wait_still()
tap("陪孩子玩游戏")
wait("TimeLimitNode/Verify", 120) wait(3)
local film = find("ParentsVideoNode").film
local at = film:Position()
wait(20)
expect(film:Position(), at)
tap("TimeLimitNode/Verify") wait("ParentsVerifyNode/Ring") wait_still() turn_ring()
wait_gone("TimeLimitNode") wait(2)
expect(film:Position() > at)
expect(#sounds(), 1)
change_page("MainPage", false, false)
wait("TimeLimitNode/Verify", 920)

-- Nor does another page help, nor a new start on the same day.
change_page("MainPage", false, false) wait(3)
expect_visible("TimeLimitNode/Verify")
tap("TimeLimitNode/Quit") wait("确定") tap("确定") wait(0.5)
expect(has_quit())
start { device = "anna" }
wait("TimeLimitNode/Verify", 30) wait_still()
tap("TimeLimitNode/Verify")
wait("ParentsVerifyNode/Ring") wait_still()
turn_ring()
wait_gone("TimeLimitNode")
wait(2)
expect(not visible("TimeLimitNode"))
wait(900)
wait("TimeLimitNode/Verify")

-- The device's date opens nothing: not while the server's is known, and never an earlier one.
set_date("2026-03-09 09:00") wait(2)
expect_visible("TimeLimitNode")
start { device = "anna", time = "2026-03-01 09:00", network = false }
wait("TimeLimitNode/Verify", 30)

-- The next morning does, also when the app was never ended.
start { device = "anna", time = "2026-03-02 23:30" }
wait("TimeLimitNode/Verify", 30)
focus(false) wait(3600) focus(true) wait(2)
expect(not visible("TimeLimitNode"))
wait(910)
expect_visible("TimeLimitNode/Verify")
start { device = "anna", time = "2026-03-09 09:00" }
wait("TrainPanl", 30) wait(3)
expect(not visible("TimeLimitNode"))

-- At midnight it stays closed and silent, until somebody is there.
wait(910)
start { device = "anna", time = "2026-03-09 23:58" }
wait("TimeLimitNode/Verify", 30) wait(240)
expect_visible("TimeLimitNode/Verify")
expect(#sounds(), 0)
press { 0, 800 } wait(0.1) lift()
wait_gone("TimeLimitNode")

-- While the sleep clock of the rest room runs, nobody wakes the child.
open_node("RestRootNode") wait(3)
find("Meditation1").clock.IsStartClock = true
wait(1000)
expect(not visible("TimeLimitNode"))
