-- The plan of a day, from the first tap on the big button to the next day, and what may come between.
local function open_list()
    tap("Today/Panel/Start")
    wait("GameTaskListNode")
    wait_still()
end

local function play(game) -- The game itself is played elsewhere.
    tap("Road/" .. game)
    wait("GameReadyNode/Play") wait(0.5)
    if visible("GameReadyNode/Guide") then tap({ 0, 0 }) wait(0.5) end
    tap("GameReadyNode/Play")
    wait(function() return playing() and playing().isOpen end, 20)
    end_play(3, false)
    wait("LibertyPnl") wait(1)
    back()
    wait("GameTaskListNode") wait(1)
end

-- Wins today's games, and reads or leaves the report, without the way there.
local function train(with_report)
    local day = ask("REQUEST_TASK_LIST_C2S")
    win_places(day.tasks.items)
    if with_report then ask("REQUEST_USER_REPORT_C2S", '{"days": ' .. day.taskDay .. "}") end
end

local function take_gift(name)
    wait("看，有礼物！")
    tap("Closed/Box")
    wait(name)
    wait(0.7)
    tap("GameTaskListNode/Prize")
    wait_gone("GameTaskListNode/Prize")
end

local function marked() -- the earlier day that the strip shows as chosen
    for _, day in ipairs(find_all("Days/Day")) do
        if count("Chosen", day) > 0 then return find("Name", day).text end
    end
end
local function today() return find("GameTaskListNode").GameTaskListNode.nowDay end
local function gold() return ask("REQUEST_USER_INFO_C2S").otherInfo.gold end

-- ---- The first day ----
go_home()
open_list()
expect_visible("Road/Hand") -- once
picture("first.png")
tap({ 0, -700 })
wait_gone("Road/Hand")
for closed, why in pairs { Game1 = "先完成前面的任务哦", Report = "先完成前面的任务哦" } do
    tap("Road/" .. closed)
    wait(why)
    wait_gone("SimpleTip", 5)
end
tap("第2天")
wait("完成今天的任务才能解锁哦")
wait_gone("SimpleTip", 5)
back()
wait_gone("GameTaskListNode")
wait(2)
open_list()
expect(not visible("Road/Hand"))
tap("Road/Video")
wait("VideoPlayUPNode") wait(1)
back()
wait_gone("VideoPlayUPNode")
wait("Video/Done")
trouble("LostAnswer", "REQUEST_USER_REPORT_C2S") -- The server takes it for read.
for n = 1, 3 do play("Game" .. n) end
back()
wait_gone("GameTaskListNode")
trouble()
wait(2)
open_list()
wait("GrowthReportNode/Guide/Hole/Hand") -- It has opened by itself.
tap("Voice/Play")
wait("Foot/Hand", 30)
tap("Foot/Go")
wait_gone("GrowthReportNode")
wait(1)
take_gift("小厨师套装")
wait(function() return today() == 2 end)
wait_still()
picture("second.png")
local child = ask("REQUEST_USER_INFO_C2S").simpleInfo
expect(child.diyList[1].value, "100014")
expect(child.isFinishFirstDayTask)
tap("第1天") -- to look at
wait("Video/Done")
tap("Road/Video")
wait("VideoPlayUPNode") wait(1)
back()
wait_gone("VideoPlayUPNode") wait_still()
expect(marked(), "第1天")
expect_visible("Video/Done")
tap("第2天")
wait(function() return not marked() end)
wait_gone("Video/Done")
trouble("Late", "REQUEST_USER_REPORT_C2S", 1) -- A report that comes late opens over nothing else.
tap("第1天")
tap("Road/Report")
back()
wait(7)
expect(not visible("GrowthReportNode"))
open_list()
tap("第1天")
wait("Video/Done")
tap("Road/Game1")
wait(0.5)
expect(not visible("GameReadyNode"))
back()
wait_gone("GameTaskListNode")

-- ---- A tutorial that was opened before a game leads back there ----
wait(2)
open_list()
tap("Road/Game0") -- where the first day has its film
wait("GameReadyNode/Play") wait(0.5)
tap("怎么玩")
wait_gone("GameReadyNode", 10)
wait_gone("LoadingPage", 10)
end_play(3, true)
wait("TaskTeachingPnl/Body/Go") wait(1)
tap("TaskTeachingPnl/Body/Go")
wait("GameReadyNode/Play", 10)
wait(1)
expect_visible("GameReadyNode/Play")
back()
wait_gone("GameReadyNode")
expect(today(), 2)
back()
wait_gone("GameTaskListNode")

-- ---- The first week: a gift each day, and what can be worn is put on ----
local gifts = { "", "小狮头像", "魔法师套装", "勇气奖章 +20金币", "彩虹贴纸 +20金币", "有过啦，换成 +20金币", "一周奖杯 +50金币" }
local looks = { [2] = "shop_avatar_100006", [3] = "100013", [4] = "100013" }
for day = 2, 7 do
    if day == 6 then give { items = { 100002 } } end -- The child has bought the rabbit: it gets coins.
    wait(2)
    train(true)
    local before, is_gold = gold(), gifts[day]:match("+(%d+)")
    open_list()
    take_gift(gifts[day])
    if day == 5 then -- pages/evaluation goes the other way.
        wait("开始测评") wait_still()
        trouble("LostRequest", "REPORT_USER_TASK_SURVEY_STATUS_C2S", 2)
        tap("跳过")
    end
    wait(function() return today() == day + 1 end)
    expect(gold(), before + tonumber(is_gold or 0))
    wait(0.5)
    expect(find("GameTaskListNode/Coins/Number").text, tostring(gold()))
    local child = ask("REQUEST_USER_INFO_C2S").simpleInfo
    if looks[day] then expect(looks[day] == child.avatar or looks[day] == child.diyList[1].value) end
    back()
    wait_gone("GameTaskListNode")
end

-- ---- Later days end with a cheer; the next one comes in the end, whatever gets lost ----
wait(2)
train(true)
open_list()
trouble("LostRequest", "REQUEST_TASK_LIST_C2S")
wait("网络有点慢，请再点一次。", 10)
trouble()
wait(function() return today() == 9 end, 10)
wait_still()
picture("ninth.png")

-- ---- Without a list, and without a network ----
back()
wait_gone("GameTaskListNode")
wait(2)
trouble("LostRequest", "REQUEST_TASK_LIST_C2S")
tap("Today/Panel/Start")
wait("GameTaskListNode")
wait("再试一次", 4)
picture("again.png")
trouble()
tap("再试一次")
wait_gone("GameTaskListNode/Loading")
expect(today(), 9)

-- ---- Thirty days stand in the strip, today's in the middle ----
for _, case in ipairs { { days = 21, today = 30 }, { days = 1, today = 31 } } do
    back()
    wait_gone("GameTaskListNode")
    give { days = case.days }
    wait(2)
    open_list()
    if case.today == 31 then
        trouble("Late", "REQUEST_TASK_LIST_C2S")
        tap("第29天") tap("第30天") -- while 亮亮 still cheers
        wait("开始测评") wait(9)
        trouble()
        tap("跳过")
    end
    wait(function() return today() == case.today end, 10)
    wait_still()
    expect(math.abs(place_of(find("第" .. case.today .. "天")).x) < 1)
end
picture("thirtyfirst.png")

-- ---- A gift that is told later undoes nothing that was changed on another device meanwhile ----
go_home {}
give { days = 1 }
open_list()
wait("看，有礼物！")
tap("Closed/Box")
wait("小厨师套装")
wait(0.7)
network(false)
tap("GameTaskListNode/Prize")
wait(2)
ask("REQUEST_RESET_USER_INFO_C2S", '{"simpleInfo": {"nickName": "安安"}}')
network(true)
wait(12)
local later = ask("REQUEST_USER_INFO_C2S").simpleInfo
expect(later.nickName, "安安")
expect(later.diyList[1].value, "100014")

-- ---- What was taken on another device does not come again ----
go_home {}
give { days = 1 }
ask("REPORT_USER_ACTION_C2S", '{"actions": [{"action": {"type": 27}, "finish": true}]}')
open_list()
wait(function() return today() == 2 end)
expect(not visible("GameTaskListNode/Prize"))

-- ---- Days of other services: without a film, with fewer games, with a game in the film's place once it was seen ----
for _, day in ipairs {
    { film = true, games = 1, done = 1, now = "Game3" },
    { film = true, games = 4, done = 0, now = "Video" },
    { film = true, games = 4, done = 1, now = "Game0" },
    { film = true, games = 4, done = 5, now = "Report" },
    { film = false, games = 2, done = 0, now = "Game2" },
} do
    local items = {}
    for i = 1, day.games do items[i] = { gameId = i, recordId = i } end
    find("GameTaskListNode"):Result { protoId = "REQUEST_TASK_LIST_S2C", RequestTaskList = {
        taskDay = 2, tasks = { themeId = 1, isHasVideo = day.film, taskFinishCount = day.done, items = items },
    } }
    expect_visible("Road/" .. day.now .. "/Now")
    expect(count("Now", find("Road")), 1)
end
