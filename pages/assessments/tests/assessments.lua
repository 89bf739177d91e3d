-- From the tab of assessments to a report, to another assessment and to the last report; and what the network does
local function answer(from, option, to)
    for number = from, to or 12 do
        wait(function() return find("Counter/Index").text == tostring(number) end)
        wait(1.2)
        tap(find_all("TestOption")[option])
        wait(0.1)
        if number < 12 then tap(find_all("TestOption")[1]) end -- one answer for each
    end
end
local function stored(test) return ask("REQUEST_SURVEY_DETAIL_C2S", '{"surveyId": ' .. test .. "}").testReport end
local function taken(test)
    for _, one in ipairs(ask("REQUEST_SURVEY_LIST_C2S").surveyInfo) do
        if one.surveyId == test then return one.joinSurveyNum end
    end
end
local function no_leftovers()
    for _, name in ipairs { "TestDetailNode", "TestNode", "TestReportNode" } do expect(count(name), 0) end
end

-- The tab, also when its list does not come at first
go_home { device = "anna" }
network(false)
tap("测评")
wait("现在没连上网络", 5)
wait(1)
network(true)
tap("现在没连上网络")
wait("推荐")
wait(0.5)
expect(count("TestItem"), 4) -- Two are for schoolchildren.

-- The main road
tap("去看看")
wait("TestDetailNode")
wait(0.5)
expect(not visible("上次报告"))
tap("展开")
wait(0.5)
expect(not visible("展开"))
tap("开始测评")
wait("TestNode")
answer(1, 1)
wait("做完啦！", 5)
expect(taken(1), 1)
expect(#find_all("Smiles/Smile"), 5)
ask("REPORT_USER_SURVEY_RESULT_C2S", '{"surveyId": 1, "testReport": "", "answerTime": "9"}')
expect(taken(1), 1) -- Who comes again is still one child.
wait(0.5)
tap("我知道了")
wait_gone("TestReportNode")
wait(0.5)
tap("上次报告")
wait("测评报告")
expect(not visible("做完啦！"))
expect(not visible("分享"))
wait(0.5)

-- From the report to another assessment
drag({ 0, 0 }, { 0, 800 }, 0.2)
wait(2)
tap("TestReportNode/View/List/Others/Row/More")
wait_gone("TestReportNode")
wait_still()
expect(count("TestDetailNode"), 1)
back()
wait(1)
no_leftovers()

-- An answer that got lost: the result is there once all the same.
local function begin(name)
    tap(name)
    wait("TestDetailNode")
    wait(0.5)
    tap("开始测评")
    wait("TestNode")
end
begin("注意力小测评")
trouble("LostAnswer", "REPORT_USER_SURVEY_RESULT_C2S", 1)
answer(1, 3)
wait("做完啦！", 8)
expect(taken(2), 1)
wait(0.5)
back()
wait(0.5)
back()
wait(1)
no_leftovers()
expect(visible("1人参与"))
tap("Tabs/TrainPanl") wait(0.5)
expect(visible("情绪小天气", find("TrainPanl/View"))) -- the next one, there, too
tap("Tabs/TestPanel") wait(0.5)

-- One that never arrives is kept, and sent again when the child wants to.
begin("情绪小天气")
trouble("LostRequest", "REPORT_USER_SURVEY_RESULT_C2S", 2)
answer(1, 2)
wait("重试", 6)
wait(0.5)
tap("重试")
wait("做完啦！", 8)
expect(taken(3), 1)
wait(0.5)
back()
wait(0.5)
back()
wait(1)

-- Without a network it can be left; nothing is stored then.
begin("交朋友的本领")
answer(1, 2, 11)
wait(1.5)
network(false)
tap("TestNode/Options/Option")
wait("重试", 6)
wait(0.5)
tap("重试")
wait(0.5)
wait("退出", 6)
wait(0.5)
tap("退出")
wait_gone("TestNode")
expect_visible("TestDetailNode")
network(true)
wait(1)
expect(taken(6), 0)

-- Each way back, and the report of before after a new start
tap("开始测评")
wait("TestNode")
answer(1, 1, 1)
wait(1.2)
back()
wait("现在离开，结果不会留下。要离开吗？")
wait(0.5)
tap("确定")
wait_gone("TestNode")
wait(0.5)
back()
wait(1)
no_leftovers()
start { device = "anna" }
wait("今日训练", 10)
wait(1)
tap("测评")
wait("推荐")
wait(0.5)
expect(visible("交朋友的本领", find("Offer"))) -- the first that was not taken yet
tap(find_all("TestItem")[2])
wait("上次报告")
wait(0.5)
tap("上次报告")
wait("测评报告")
wait(0.5)
expect_visible("Outcome/Word")
