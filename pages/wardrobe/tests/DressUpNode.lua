-- The dress-up room: what is owned is worn at a tap, the rest is bought once, whatever the network does.
local function account() return ask("REQUEST_USER_INFO_C2S") end
local function worn(type)
    for _, one in ipairs(account().simpleInfo.diyList or {}) do
        if one.diyType == type then return one.value end
    end
end
local function heard(name)
    for _, sound in ipairs(sounds()) do
        if sound.clip:find(name) then return true end
    end
    return false
end
local function enter()
    open_node("DressUpNode")
    wait_still()
end
local function buy(id)
    tap("Things/" .. id)
    wait("要用金币换它吗？")
    wait(0.5)
    tap("ChooseTip/Panel/Sure")
end

go_home { device = "anna" }
give { coins = 1350, items = { 100013 } }
enter()
tap("Things/100013")
wait(function() return visible("Things/100013/Chosen") end)
expect_visible("Suits/100013")
expect(worn("DIY_USER_SUIT"), "100013")

-- One that only events give, and one that is too much after all
tap("Things/100018")
wait("签到第七天，这件衣服就送给你！")
expect(heard("ActivityExclusiveDress"))
tap("AlertTip/Panel/Sure")
wait(0.5)
tap("Things/100017")
wait("要用金币换它吗？")
expect(heard("CoinPurchaseReminder"))
wait(0.5)
tap("ChooseTip/Panel/Cancel")
expect(not heard("CoinPurchaseReminder"))

-- Bought, and worn at once; also when the answer is lost, or nothing arrived at all.
buy(100014)
wait(function() return visible("Things/100014/Chosen") end)
expect(find("Top/Coins/Number").Label.text, "1250")
trouble("LostRequest", "REQUEST_BUY_SKU_C2S", 1)
buy(100016)
wait("网络有点慢，请再点一次。", 4)
expect(account().otherInfo.gold, 1250)
wait(3)
trouble("LostAnswer", "REQUEST_BUY_SKU_C2S", 1)
buy(100015)
wait(function() return visible("Things/100015/Chosen") end, 4)
expect(account().otherInfo.gold, 650)
wait(1)
tap("Things/100016") -- Now it is too dear, and says so at once.
wait(function() return heard("HeadEx_GoldNotEnough") end, 1)
expect(not visible("要用金币换它吗？"))
wait(3)

-- What the server never heard is not worn.
trouble("LostRequest", "REQUEST_RESET_USER_INFO_C2S", 9)
tap("Things/100013")
wait("网络有点慢，请再点一次。", 4)
trouble()
expect_visible("Suits/100015")
expect_visible("Things/100015/Chosen")
wait(3)

-- What is chosen last stays on, whenever earlier answers arrive.
trouble("Late", "REQUEST_RESET_USER_INFO_C2S", 1)
tap("Things/100013") wait(1)
tap("Things/100014") wait(8)
expect_visible("Suits/100014")
expect(worn("DIY_USER_SUIT"), "100014")
tap("Things/100015") wait(3)

tap("背景")
wait(0.5)
buy(100020)
wait(function() return visible("Things/100020/Chosen") end)
tap("头像")
wait(0.5)
buy(100002)
wait(function() return visible("Things/100002/Chosen") end)
expect(account().simpleInfo.avatar, "shop_avatar_100002")
tap("套装")
wait(0.5)
tap("Side/Draws") -- What is won there is no longer for sale here.
wait("BoxNode")
give { items = { 100017 } }
wait(1)
back()
wait_gone("BoxNode")
wait(1)
expect_visible("Things/100017/Owned")
tap("Figure/Touch")
wait(3)
expect(count("Sparkles/Sparkle"), 0)
back()
wait_gone("DressUpNode")
expect_visible("TrainPanl/View")

-- All of it is there after a new start.
start { page = "LoginPage", device = "anna" }
wait("TrainPanl/View")
expect_visible("Suits/100015")
enter()
tap("背景")
wait(0.5)
expect_visible("Things/100020/Chosen")

for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    go_home { size = size }
    give { coins = 9, items = { 100013, 100021 } }
    enter()
    tap("Things/100013")
    tap("背景")
    wait(0.5)
    tap("Things/100021")
    wait(function() return visible("Things/100021/Chosen") end)
    picture("DressUpNode-" .. shape .. ".png")
    tap("Top/Coins")
    wait("金币不够啦，多玩游戏就能赚金币！")
end
