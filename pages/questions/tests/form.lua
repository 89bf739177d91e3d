-- The written questions: each step, the tree of questions and its answers, and what the server keeps of them
local function open(size)
    start { size = size }
    wait("Consent") tap("Consent/Sure")
    wait("Guest") tap("Agreement/Box") tap("Guest")
    wait("TrainPanl") wait_gone("LoginNode")
    change_page("QuestionsFormPage", false, false)
    wait("Who/Answers") wait_gone("LoadingPage")
end
local function choose(card, which) -- A second tap changes nothing.
    wait(card) wait_still()
    tap(card .. "/" .. which)
    wait(0.2)
    expect(not pcall(tap, card .. "/One"))
    wait(0.6)
end

for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    local function seen(what) picture(what .. "-" .. shape .. ".png") end
    open(size)
    choose("Who/Answers", "Two")
    seen("who")
    wait("Tip/Start") wait_still()
    seen("tip")
    tap("Tip/Privacy")
    wait("AgreementNode") wait_still()
    back()
    wait_gone("AgreementNode") wait_still()
    tap("Tip/Start")
    choose("Sex/Answers", "One")
    choose("Age/Answers", "One")
    for _, step in ipairs { { "听故事时坐得住吗？", 2 }, { "会发现路边的小虫吗？", 1 }, { "记得玩具放在哪儿吗？", 2 } } do
        wait(step[1])
        choose("Options/List", step[2])
        seen("question" .. step[2])
    end
    choose("Language/Answers", "Yes")
    seen("language")
    wait("Direction/View") wait_still()
    expect(not find("Direction/Left").Button.isEnabled)
    tap("Direction/Right")
    wait_still()
    seen("direction")
    tap("Direction/Choose")
    wait("正在挑选合适的游戏…", 5)
    wait(0.3)
    seen("finish")
    wait("你的训练计划排好啦！", 8)
    wait(0.5)
    seen("finished")
    wait("TrainPanl", 5)
    expect(ask("REQUEST_USER_INFO_C2S").simpleInfo.ageType, "AGE_TYPE_3_6")
    expect(ask("REQUEST_USER_TRAINING_PREFERENCES_C2S").preferencesId, "8")
    expect(sent("REQUEST_USER_TRAINING_PREFERENCES_C2S"), 1)
end

-- Skipping leads past all questions about the child, and home opens without a network, too.
open { 1080, 1920 }
choose("Who/Answers", "One")
wait("Tip/Start") wait_still() tap("Tip/Start")
choose("Sex/Answers", "Two")
choose("Age/Answers", "Two")
wait("写作业时坐得住吗？") wait_still()
tap("跳过")
network(false)
choose("Language/Answers", "No")
wait("Direction/View") wait_still()
tap("Direction/Choose")
wait("TrainPanl", 15)
