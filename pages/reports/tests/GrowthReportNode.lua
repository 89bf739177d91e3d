-- The day's report: from the last game to the gift. The first one leads to the spoken suggestion.
local function train() win_places(ask("REQUEST_TASK_LIST_C2S").tasks.items, 2, 3) end
local function open_report()
    open_node("GameTaskListNode")
    wait_still()
    tap({ 0, -700 })
    if visible("Road/Video") then tap("Road/Video") wait("VideoPlayUPNode") back() wait(1) end
    tap("Road/Report")
end
local function hears(clip)
    for _, sound in ipairs(sounds()) do
        if sound.clip:find(clip, 1, true) then return true end
    end
    return false
end
local function take_gift()
    wait("看，有礼物！")
    wait(1)
    tap("Closed/Box")
    wait(function() return hears("PrizeTake") end, 8)
    tap("GameTaskListNode/Prize")
    wait_gone("GameTaskListNode/Prize")
    wait(1)
    back()
    wait_gone("GameTaskListNode")
end

for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    go_home { size = size, device = shape }
    train()
    open_report()
    wait("Guide/Hole/Hand")
    picture("first-" .. shape .. ".png")
    wait(function() return hears("ReportTogether") end, 5)
    tap("Voice/Play")
    wait("正在播放")
    expect(hears(".mp3"))
    back()
    wait("耐心听完对你的评价哦~")
    tap("AlertTip/Panel/Sure")
    tap("Foot/Go")
    wait("AlertTip/Panel/Sure") wait(0.5)
    tap("AlertTip/Panel/Sure")
    wait("Foot/Hand", 30)
    expect(not hears(".mp3"))
    for _ = 1, 3 do drag({ 0, 500 }, { 0, -500 }, 0.1) wait(1.5) end
    picture("top-" .. shape .. ".png")
    expect_visible("亮亮还在认识宝贝，六项能力的数字还会变。")
    expect(not visible("Figures/Think/Up"))
    for _ = 1, 4 do drag({ 0, -500 }, { 0, 700 }, 0.1) wait(1.5) end
    picture("end-" .. shape .. ".png")
    tap("太简单")
    wait("感谢反馈，今后的训练会更适合宝贝哦")
    wait_gone("SimpleTip")
    trouble("LostRequest", "REPORT_USER_TASK_DIFFICULTY_C2S", 1) -- What the parents said arrives all the same.
    tap("Foot/Go")
    wait_gone("GrowthReportNode")
    take_gift()
end
wait(function() return ask("REQUEST_USER_REPORT_C2S", '{"days": 1}').taskDifficulty == "SO_EASY" end, 20)

-- The next report closes at once.
train()
open_report()
wait("第 2 天")
wait(1)
expect(not visible("Today/Words")) -- Nobody else has come so far.
expect(not visible("Voice/Play")) -- There is nothing to say yet.
back()
wait_gone("GrowthReportNode")
take_gift()

-- An earlier day can be read again. One that cannot be had leaves the plan as it was.
open_node("GameTaskListNode")
wait_still()
tap("第1天")
wait(1)
tap("Road/Report")
wait("第 1 天")
wait(1)
expect(not visible("同龄对比")) -- Two other children are no measure.
back()
wait_gone("GrowthReportNode")
wait(1)
trouble("LostAnswer", "REQUEST_USER_REPORT_C2S", 9)
tap("第1天")
wait(1)
tap("Road/Report")
wait("网络有点慢，请再点一次。", 8)
trouble()

-- After two weeks the child is known, and what rises is seen.
for day = 3, 14 do
    set_date(("2026-03-%02d 18:00"):format(day))
    local today = ('{"days": %d}'):format(day)
    win_places(ask("REQUEST_TASK_LIST_C2S", today).tasks.items, 2, 3)
    ask("REQUEST_USER_REPORT_C2S", today)
end
GrowthReportNode.OpenGrowthReportNode(14)
wait("第 14 天")
wait_still()
expect(count("Up") > 0)
expect(not visible("Values/Note"))
picture("known.png")

-- Nobody speaks before somebody has asked for it: until then the way back is open, also from the first report.
go_home { device = "silent" }
train()
trouble("LostRequest", "REQUEST_USER_ACTION_C2S")
open_report()
wait("第 1 天")
wait(1)
network(false)
tap("Voice/Play")
wait("网络有点慢，请再点一次。", 12)
network(true)
wait_gone("SimpleTip", 5)
back()
wait_gone("GrowthReportNode")
