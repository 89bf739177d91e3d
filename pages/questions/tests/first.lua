-- A new child answers 亮亮's questions and comes home, whatever the network does; it is not asked again.
local function meet(options)
    options.isNew = true
    start(options)
    wait("Consent") tap("Consent/Sure")
    wait("Guest") tap("Agreement/Box") tap("Guest")
end
local function child() return ask("REQUEST_USER_INFO_C2S").simpleInfo end

for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    local function seen(what) picture(what .. "-" .. shape .. ".png") end
    meet { size = size, device = shape }
    wait("Start/Hand", 15) -- by itself
    wait(0.6)
    seen("start")
    back() -- asks whether to leave, and goes on
    wait_gone("SimpleTip", 5)
    tap("Start/Ready")
    for _, step in ipairs { { "Sex", "Two" }, { "School", "Two" }, { "Reading" }, { "School", "One" }, { "Reading", "Two" } } do
        wait(step[1] .. "/Answers")
        wait_still()
        seen(step[1])
        if step[2] then
            tap(step[1] .. "/Answers/" .. step[2])
            wait(0.2)
            expect(not pcall(tap, step[1] .. "/Answers/One")) -- A second tap changes nothing.
        else
            back() -- The one before was a wrong tap.
        end
        wait_gone(step[1] .. "/Answers")
    end
    wait_still()
    seen("training")
    tap("Training/Yes")
    wait("TrainPanl")
    wait("3-6岁")
    expect(child().sex, "SEX_FEMALE")
    expect(child().ageType, "AGE_TYPE_3_6")
    expect(child().nickName, "宝贝")
end

start { device = "phone", isNew = true }
wait("TrainPanl", 30)
expect(sent("REPORT_USER_ACTION_C2S"), 0)

-- What gets lost on its way is told later, and home opens all the same; until then it stands as the child has said it.
for _, problem in ipairs { "LostRequest", "LostAnswer", "Late", "Refused" } do
    start { device = problem, isNew = true }
    wait("Consent") tap("Consent/Sure")
    wait("Guest") tap("Agreement/Box")
    trouble(problem, "REQUEST_LOGIN_C2S", 1)
    tap("Guest")
    wait("Start/Friend", 30)
    trouble(problem, "REPORT_USER_ACTION_C2S")
    trouble(problem, "REQUEST_RESET_USER_INFO_C2S")
    answer_questions()
    wait("TrainPanl", 4)
    wait(5)
    expect_visible("7-10岁")
    expect(not visible("ChooseTip")) -- Nobody speaks of accounts on the first day.
    trouble()
end

-- Nor does the very first start need a network: the answers wait until there is one.
start { page = "LoginPage", device = "far", network = false, isNew = true }
answer_questions()
wait("TrainPanl/View", 4)
wait(0.1)
start { page = "LoginPage", device = "far", network = false, isNew = true }
wait("TrainPanl/View", 2)
wait("Hello/Hand", 15)
network(true)
tap("Today/Panel/Start")
wait(function() return visible("GameTaskListNode") or visible("GameListPanl/View") end, 20)
wait(3)
expect(child().sex, "SEX_FEMALE")
expect(child().nickName, "宝贝")
