-- What a new child is shown at home, one thing a start: the task button, the sign-in, the dress-up room, the draws, the camps.
local day = 1
local function arrive()
    day = day + 1
    start { device = "anna", isNew = true, time = ("2026-03-%02d 09:00"):format(day) }
    wait(function() return visible("Consent") or visible("TrainPanl") end, 30)
    local is_first = visible("Consent")
    if is_first then
        tap("Consent/Sure")
        wait("Guest") tap("Agreement/Box") tap("Guest")
        answer_questions()
    end
    wait("TrainPanl") wait_gone("LoginNode")
    if not is_first then -- From the second day on the parents are asked to bind the account; the child hears it.
        wait("稍后再说")
        wait(function()
            for _, one in ipairs(sounds()) do if one.clip == "80000800SignIphone" then return true end end
        end)
        back()
        wait_gone("ChooseTip")
        expect(not visible("BindWQNode"))
    end
end
local function finished(action)
    return ask("REQUEST_USER_ACTION_C2S", ('{"actions": [{"type": %d}]}'):format(action)).actions[1].finish
end

arrive()
wait("Words/Hello")
expect(not pcall(tap, "Bar/Tabs/GameListPanl")) -- The greeting comes first, but a tap leads on.
tap { 0, 0 }
wait("Words/Begin", 1)
tap { 0, 0 }
wait("Hello/Hand", 3)
wait(0.1)
picture("task.png")
expect(not pcall(tap, "Ways/SignIn"))
tap("Today/Panel/Start")
wait_gone("Hello/Hand")

ask("REPORT_USER_ACTION_C2S", '{"actions": [{"action": {"type": 5}, "finish": true}]}') -- It has seen the day's task.
arrive()
wait("SignTip")
wait(0.1)
picture("sign.png")
expect(not pcall(tap, "Today/Panel/Start"))
tap("Ways/SignIn")
wait("SigninNode")
expect(not visible("SignTip"))
wait_still()
tap("SigninNode/Sign")
wait("签到成功")
wait_still()
tap("Finish/Card/Take")
wait_gone("SigninNode") wait(2)
tap("Bar/Tabs/GameListPanl") -- Now it may do what it wants.

arrive()
wait("DressTip")
wait(0.5)
picture("dress.png")
expect(finished(16) and finished(17))

tap("Ways/Dress")
wait("DressUpNode")
wait_still()
back()
wait_gone("DressUpNode") wait(2)
expect(not visible("DrawsTip/Hole"))

arrive()
wait("DrawsTip/Hole")
wait(0.5)
picture("draws.png")
tap("Ways/Prizes")
wait("BoxNode")
expect(not visible("DrawsTip/Hole"))
wait(0.5)
expect(finished(11))

give { days = 1 }
arrive()
wait("看，有礼物！", 10) -- The day goes on first.
back()
wait("CampTip")
wait(0.1)
picture("camp.png")
tap("Switch/Camps")
wait(0.5)
expect(not visible("CampTip/Hole") and finished(35))
expect_visible("Camps/Panel/Memory")

-- Each came once.
arrive()
wait("看，有礼物！", 10)
