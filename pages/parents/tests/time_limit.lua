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

-- Time in the background does not count.
wait(600)
focus(false) wait(600) focus(true)
expect(not visible("TimeLimitNode"))
tap("Tabs/GameListPanl") wait(1)
wait(300)
wait("TimeLimitNode/Verify") wait_still()
picture("lock.png")
back() wait(1)
expect_visible("TimeLimitNode")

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

set_date("2026-03-09 09:00") -- Another day
start { device = "anna", time = "2026-03-09 09:00" }
wait("TrainPanl", 30) wait(3)
expect(not visible("TimeLimitNode"))
