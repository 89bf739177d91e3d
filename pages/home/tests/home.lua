-- From the first start to the home page and through all of it, on a phone, a long phone and a tablet
for _, size in ipairs { { 1080, 1920 }, { 1080, 2400 }, { 1536, 2048 } } do
    go_home { size = size }
    wait(function() return visible("Games/Game1/NowImg") and visible("Games/Game3/LockImg") end)
    tap("Switch/Camps")
    wait(0.5)
    expect_visible("Camps/Panel/Memory")
    drag({ -200, -300 }, { 300, -300 }, 0.2) -- back to the page before
    wait(0.5)
    expect(find("Switch/Abilities").Toggle.isSet)

    tap("Bar/Tabs/GameListPanl")
    wait(0.5)
    expect_visible("GameListPanl")
    expect(not visible("TrainPanl/View"))
    for _, help in ipairs(find_all("Head/Help")) do
        if pcall(tap, help) then break end -- says what the ability is
    end
    wait(function()
        for _, sound in ipairs(sounds()) do
            if sound.clip:find("Ability_") then return true end
        end
    end)
    tap("HelpPanlNew/Card/Close")
    wait_gone("HelpPanlNew")
    tap("Bar/Tabs/TrainPanl")
    wait(0.5)
    expect(find("Switch/Today").Toggle.isSet) -- begins anew
    tap("Today/Panel/Start")
    wait("GameTaskListNode")
    back()
    wait_gone("GameTaskListNode")
end

-- Fingers faster than the panels: only the last one stays.
for _, tab in ipairs { "TrainPanl", "GameListPanl", "TrainPanl", "GameListPanl", "TrainPanl" } do
    tap("Bar/Tabs/" .. tab)
    wait(0.06)
end
wait(0.5)
expect(count("TrainPanl/View"), 1)
expect(count("GameListPanl/View"), 0)
expect(find("Panels/TrainPanl").at.x, 0)

-- The big button without a server says so, and works again when there is one.
wait(2)
network(false)
tap("Today/Panel/Start")
wait("现在连不上网络，请检查网络后再试。")
network(true)
tap("AlertTip/Panel/Sure")
wait(2)
tap("Today/Panel/Start")
wait("GameTaskListNode")

-- The way to the server may fail while it gets what was played without it: the child is never locked out.
for _, trouble_of in ipairs { "", "REQUEST_USER_INFO_C2S" } do
    go_home {}
    if trouble_of ~= "" then trouble("LostRequest", trouble_of) end
    find("MainPage").MainPage:UploadOfflineData()
    expect_visible("正在上传练习记录…")
    wait(function() return not visible("Upload") end, 3.1)
    trouble()
end

-- Without a network the next start comes home all the same, in the child's own suit; and knows what it has had once there
-- is one.
go_home { device = "anna" }
ask("REQUEST_RESET_USER_INFO_C2S", '{"simpleInfo": {"diyList": [{"diyType": "DIY_USER_SUIT", "value": "100013"}]}}')
give { days = 2 }
start { page = "LoginPage", device = "anna", network = false }
wait("TrainPanl/View")
expect_visible("宝贝")
expect_visible("Suits/100013")
tap("Bar/Tabs/GameListPanl")
wait(0.5)
tap("Bar/Tabs/TrainPanl")
network(true)
wait(2)
wait("看，有礼物！", 10)
back()
wait("宝贝")

-- Nor does the very first start need one. The big button signs the child in as soon as it can.
start { page = "LoginPage", network = false }
wait("TrainPanl/View")
wait(1)
network(true)
tap("Today/Panel/Start")
wait("正在恢复在线模式…")
wait("GameTaskListNode")

-- While the app is put aside, the child goes on on another device.
go_home {}
focus(false)
ask("REQUEST_USER_SIGNIN_C2S")
ask("REQUEST_RESET_USER_INFO_C2S", '{"simpleInfo": {"nickName": "安安"}}')
focus(true)
wait("安安")
open_node("DressUpNode") wait_still()
expect(find("Top/Coins/Number").text, "10")

-- What the network brings late does not open over what the child has chosen since.
for _, button in ipairs { "List/Survey", "More/Draw" } do
    go_home {}
    drag({ 0, -500 }, { 0, 0 }, 0.3)
    wait_still()
    trouble("Late")
    tap(button)
    wait(0.5)
    tap("Tabs/GameListPanl")
    wait(12)
    expect_visible("GameListPanl/View")
    expect(can_tap() and not visible("TestDetailNode"))
    trouble()
end

-- A small hand has switched the network off in the settings: the big button does not leave it at that.
go_home {}
tap("Tabs/MyPanl") wait(0.5)
find("MyPanl").MyPanl:OfflineModeBtnClick()
wait("ChooseTip/Panel/Sure") wait(0.3)
tap("ChooseTip/Panel/Sure")
wait_gone("ChooseTip")
tap("Tabs/TrainPanl") wait(0.5)
tap("Today/Panel/Start")
wait("GameTaskListNode")
back()

-- Who ends the app between the day's report and its gift finds the gift at the next start, and the next day after it.
go_home { device = "bert" }
give { days = 1 }
start { page = "LoginPage", device = "bert" }
wait("看，有礼物！", 10)
tap("Closed/Box")
wait("小厨师套装") wait(0.7)
tap("GameTaskListNode/Prize")
wait(function() return find("GameTaskListNode").GameTaskListNode.nowDay == 2 end, 10)
start { page = "LoginPage", device = "bert" }
wait("TrainPanl/View") wait(3)
expect(not visible("GameTaskListNode"))
