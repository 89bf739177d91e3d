-- What a module asks by itself, the open screen shows, if it concerns it.
go_home { device = "anna" }
give { coins = 500, lucky_coins = 20, days = 3 }
local home = PageManager.Instance().currentPage
local function module_asks(question, content)
    local answer
    MessageProcessor.Ask(home, question, content or {}, function(body) answer = body end)
    wait(function() return answer end, 5)
    wait(0.5)
    return answer
end
local function at(node, deed)
    open_node(node) wait(node) wait(2)
    deed(find(node))
    if count(node) > 0 then find(node):Close(false) wait_gone(node) end
    wait_still()
end

at("DressUpNode", function()
    module_asks("REQUEST_BUY_SKU_C2S", { skuId = 100014, payment = "PAY_5", isVipSku = false, isSurvey = false })
    expect_visible("Things/100014/Chosen")
    give { items = { 100017 } }
    module_asks("REQUEST_FINISH_BUY_SKU_C2S")
    for _, one in ipairs(find_all("HeadItem")) do if one.headSkuId == 100017 then expect(one.isBuy) end end
end)
at("BoxNode", function()
    module_asks("REQUEST_USER_LOTTERY_C2S", { lotteryTimes = 1, LuckCoinNum = 5 })
    wait("WonOne/Card/Take")
end)
at("BoxHistoryNode", function()
    expect(count("BoxHistoryItem"), 1)
    ask("REQUEST_USER_LOTTERY_C2S", '{"lotteryTimes": 1, "LuckCoinNum": 5}')
    module_asks("REQUEST_USER_HISTORY_PRIZE_RECORD_C2S")
    expect(count("BoxHistoryItem"), 2)
end)
at("TaskPreferenceNode", function()
    expect(find("Options/One").Toggle.isSet)
    module_asks("REQUEST_USER_TRAINING_PREFERENCES_C2S", { preferencesId = "6" })
    expect(find("Options/Two").Toggle.isSet)
end)
at("GameTaskListNode", function(node)
    module_asks("REQUEST_TASK_LIST_C2S", { days = 1 })
    expect(node.seletDay, 1)
end)
at("BoxNode", function()
    module_asks("REQUEST_USER_BLIND_BOXES_TASK_LIST_C2S")
    expect(find("BoxTaskItem").TaskId > 0)
end)
at("BindPhoneNode", function(node)
    node.binding.phone.inputPhone:SetText("13800138000")
    local asked = sent("REQUEST_PHONE_CODE_C2S")
    module_asks("REQUEST_PHONE_REGISTERED_STATUS_C2S", { phone = "13900139000" }) -- another one
    expect(sent("REQUEST_PHONE_CODE_C2S"), asked)
    module_asks("REQUEST_PHONE_REGISTERED_STATUS_C2S", { phone = "13800138000" })
    expect(sent("REQUEST_PHONE_CODE_C2S"), asked + 1)
end)
at("DeepEvaluationNode", function(node)
    for _, kind in ipairs { "SURVEY_REPORT_3_6", "SURVEY_REPORT_7_10" } do -- of each age
        MessageProcessor.AnalysisMessage { protoId = "REQUEST_USER_SURVEY_STATUS_S2C",
            requestUserSurveyStatus = { surveyStatus = 1, reportType = kind } }
    end
    expect(node.evaChoosePanel.isBaseFinish)
    module_asks("REQUEST_USER_SURVEY_REPORT_C2S", { reportType = "SURVEY_REPORT_3_6", score = "80", correctRate = "0.8",
        time = "60" })
    expect(node.ReportPanl.object.isActive)
end)
TimeLimitTimer.Instance():Init()
ask("REPORT_TIME_LIMIT_SETTING_C2S", '{"time": 600}')
module_asks("REQUEST_TIME_LIMIT_SETTING_C2S")
expect(TimeLimitTimer.Instance().userSetLimitTime, 600)
MessageProcessor.SendHttpMessage { protoId = "REPORT_USER_TASK_SURVEY_STATUS_C2S",
    reportUserTaskSurveyStatus = { days = 3, isSkip = true } }
wait("GameTaskListNode") wait_still()
find("GameTaskListNode"):Close(false) wait_gone("GameTaskListNode") wait_still()

-- Of a game, only what is told of the one that is looked at
choose_game("找不同") wait_still()
local ready = find("GameReadyNode")
for known, game in ipairs { 2, 1 } do
    local won = { { gameLevel = 1, star = 3 } }
    MessageProcessor.AnalysisMessage { protoId = "REQUEST_GAME_LEVEL_RECORD_S2C",
        RequestGameLevelRecord = { gameId = game, enableLevels = won, enableMaxLevel = 2, lastGameLevel = 1 } }
    expect(#ready.gameLevelStatus, known - 1)
end
back() wait_still()

tap("测评") wait_still()
module_asks("REQUEST_SURVEY_DETAIL_C2S", { surveyId = TestManager.ByParticipants()[1] })
wait("TestDetailNode")
find("TestDetailNode"):Close(false) wait_gone("TestDetailNode")
tap("游戏") wait_still()
local music = find_all("GameMusicItem")[1]
module_asks("REQUEST_USER_MUSIC_C2S", { musicId = music.id, musicSubId = music.childId, musicType = "MEDITATION" })
wait("RestRootNode")

start { page = "LoginPage", device = "bert" }
wait("LoginNode") wait(1)
local asked
MessageProcessor.Ask(PageManager.Instance().currentPage, "REQUEST_LOGIN_C2S",
    { loginType = "LOGIN_BY_GUEST", machineCode = "bert" }, function() asked = true end)
wait(function() return asked end, 5)
wait_gone("LoginNode", 5)
