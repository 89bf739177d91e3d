-- A week of sign-ins, and what becomes of one whose answer is lost.
local function sign(day)
    set_date(("2026-03-%02d 09:00"):format(day))
    open_node("SigninNode")
    wait("SigninNode/Sign")
    wait_still()
    tap("SigninNode/Sign")
    wait("签到成功")
    wait_still()
end
local function take()
    tap("Finish/Card/Take")
    wait_gone("SigninNode")
end
local function gold() return ask("REQUEST_USER_INFO_C2S").otherInfo.gold end

go_home()
for day, gift in ipairs { "获得金币+10", "获得金币+20", "获得头像+1", "获得金币+30", "获得场景背景+1", "获得金币+50", "获得套装+1" } do
    if day == 4 then trouble("LostAnswer", "REQUEST_USER_SIGNIN_C2S", 1) end
    sign(day)
    expect_visible(gift)
    take()
end
expect(gold(), 110)

open_node("SigninNode") -- Today is signed; the next run begins tomorrow.
wait("今天签好啦")
back()
wait_gone("SigninNode")
sign(8)
take()
expect(gold(), 120)

-- Nobody can tell which day it is, then whether it was signed: both are found out in the end.
set_date("2026-03-09 09:00")
trouble("LostRequest", "REQUEST_PAGE_STATUS_C2S", 3)
open_node("SigninNode")
wait("网络有点慢，请再点一次。", 4)
wait(8)
trouble("LostAnswer", "REQUEST_USER_SIGNIN_C2S", 1)
trouble("LostRequest", "REQUEST_PAGE_STATUS_C2S", 2)
tap("SigninNode/Sign")
wait("网络有点慢，请再点一次。", 7)
wait("获得金币+20", 8)
wait_still()
take()
expect(gold(), 140)

-- In the second week the child has the first one's things, and gets coins instead.
for i, coins in ipairs { 20, 30, 40, 50, 50 } do
    local before = gold()
    sign(9 + i)
    expect_visible("获得金币+" .. coins)
    take()
    expect(gold(), before + coins)
end
open_node("SigninNode") wait_still()
expect(count("稀有装扮"), 0) -- What is signed shows the coins, too.
picture("second-week.png")
back() wait_gone("SigninNode")

for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    go_home { size = size }
    open_node("SigninNode")
    wait_still()
    picture("SigninNode-" .. shape .. ".png")
end
