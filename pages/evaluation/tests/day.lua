-- After five days of training the plan leads through an evaluation, and on to the sixth day.
local function train()
    local day = ask("REQUEST_TASK_LIST_C2S")
    win_places(day.tasks.items)
    ask("REQUEST_USER_REPORT_C2S", '{"days": ' .. day.taskDay .. "}")
end
local function today() return find("GameTaskListNode").GameTaskListNode.nowDay end
local function to_the_end_of_day_five()
    give { days = 4 }
    for _, gift in ipairs { "勇气奖章 +20金币", "彩虹贴纸 +20金币" } do
        train()
        tap("Today/Panel/Start")
        wait("看，有礼物！") tap("Closed/Box") wait(gift) wait(0.7)
        tap("GameTaskListNode/Prize") wait_gone("GameTaskListNode/Prize")
        if gift:find("勇气") then wait(1) back() wait_gone("GameTaskListNode") wait(2) end
    end
    wait("开始测评") wait_still()
    tap("开始测评")
    wait("DeepEvaluationNode") wait_still()
end

go_home()
to_the_end_of_day_five()
tap("Menu/Go")
for _ = 1, 16 do
    wait(0.6) wait_still()
    for _, one in ipairs(find_all("EvaQuestionAnswer")) do
        if visible(one) then tap(one) break end
    end
end
wait("测评报告", 8) wait_still()
back()
wait_gone("DeepEvaluationNode")
wait(function() return today() == 6 end)

go_home { device = "ben" } -- Who leaves it goes on, too.
to_the_end_of_day_five()
back()
wait_gone("DeepEvaluationNode")
wait(function() return today() == 6 end)
