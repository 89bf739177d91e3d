-- As soon as the child is known for three days, and each week from then on, the way to the plan shows the parents how the abilities have grown.
local function train(day)
    win_places(ask("REQUEST_TASK_LIST_C2S", '{"days": ' .. day .. "}").tasks.items, 2, 3)
    ask("REQUEST_USER_REPORT_C2S", '{"days": ' .. day .. "}")
    set_date(("2026-03-%02d 18:00"):format(day + 2))
end
go_home { device = "anna" }
ask("REPORT_USER_ACTION_C2S", '{"actions": [{"action": {"type": 26}, "finish": true}]}')
for day = 1, 16 do train(day) end
for _, visit in ipairs { { "2026-03-18", true }, { "2026-03-19", false }, { "2026-03-25", true } } do
    local date, should = table.unpack(visit)
    local function open()
        start { page = "LoginPage", device = "anna", time = date .. " 18:00" }
        wait("GameTaskListNode") wait(1) -- Its day goes on by itself.
        back()
        wait_gone("GameTaskListNode") wait(1)
    end
    open()
    if should then open() end -- Nobody looked; it is still due.
    tap("Today/Panel/Start")
    if should then
        wait("能力成长")
        wait(function() return count("Marks/Mark") >= 4 end, 5)
        wait(function() -- A child alone is told how to get on.
            for _, sound in ipairs(sounds()) do if sound.clip == "ChartSeen" then return true end end
        end, 5)
        trouble("LostAnswer", "REQUEST_USER_TRAINING_ABILITY_CHART_C2S", 1)
        tap("思维力")
        tap("记忆力")
        wait(4)
        expect(count("LeafMark") + count("Marks/Mark") >= 4)
        picture("lines.png")
        tap("ValueGuidanceNode/Go")
    end
    wait("GameTaskListNode")
    wait(1)
end
