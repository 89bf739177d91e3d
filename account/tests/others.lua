-- Signing in through other apps, and what they may answer
local function answer(method, text) phone_answers("ThirdPartySdkManager", method .. "Callback", text) end

start { device = "anna", apps = { "Wechat", "QQ" } }
wait("Consent") tap("Consent/Sure")
wait("Others/WeChat") wait_still()
tap("Others/WeChat") wait("请先勾选并同意《用户协议》和  《隐私声明》") wait_gone("SimpleTip", 5)
tap("Agreement/Box")
for _, text in ipairs { "", "no person", '{"nickname": "安娜"}' } do
    tap("Others/WeChat") wait(0.5)
    answer("WechatLogin", text)
    wait("登录失败，请重试。", 2) wait_gone("SimpleTip", 5)
end
tap("Others/QQ") wait(0.5) -- The person comes back without an answer; all ways are open.
tap("Others/WeChat") wait(0.5)
answer("WechatLogin", '{"openid": "anna", "unionid": "all", "nickname": "安娜", "sex": "2"}')
wait("MainPage", 8) wait_gone("LoginNode")
expect(ask("REQUEST_USER_INFO_C2S").simpleInfo.nickName, "安娜")

-- The next start asks nothing, and comes back to the same child.
start { device = "anna", apps = { "Wechat", "QQ" } }
wait("MainPage", 12)
expect(ask("REQUEST_USER_INFO_C2S").simpleInfo.nickName, "安娜")
wait(1)
open_node("BindWQNode") wait_still()
expect_visible("WeChat/Bound")
tap("QQ/Bind") answer("QQLogin", "") wait("绑定失败，请重试。", 2) wait_gone("SimpleTip", 5)
tap("QQ/Bind") answer("QQLogin", '{"openId": "anna-q"}') wait("绑定成功。", 3)
wait_gone("BindWQNode", 3)
expect(ask("REQUEST_USER_INFO_C2S").otherInfo.finishBindQQ, true)

-- A phone of another maker has its own accounts; they lead in again, too.
start { page = "LoginPage", device = "hua", channel = "HuaWei" }
wait("Others/HuaWei") wait_still()
tap("Agreement/Box")
local function huawei(isDone, info)
    tap("Others/HuaWei") wait(0.5)
    phone_answers("HUAWEIManager", "LoginBack", string.format('{"result": %s, "info": %q, "failed": 7}', isDone, info))
end
huawei(false, "") wait("登录失败，请重试。", 2) wait_gone("SimpleTip", 5)
huawei(true, '{"openId": "hua", "displayName": "小华", "gender": "1"}')
wait("MainPage", 8)
start { page = "LoginPage", device = "hua", channel = "HuaWei" }
wait("MainPage", 8)
expect(ask("REQUEST_USER_INFO_C2S").simpleInfo.nickName, "小华")

-- The carrier knows whose phone it is.
start { page = "LoginPage", device = "carrier", apps = { "OneClick" } }
wait("Others/OneClick") wait_still()
tap("Others/OneClick") wait("请先勾选并同意《用户协议》和  《隐私声明》") wait_gone("SimpleTip", 5)
tap("Agreement/Box")
tap("Others/OneClick") phone_answers("LoginNode", "OneClickLogin", "") wait("请尝试其他登录方式", 2) tap("确定")
tap("Others/OneClick") phone_answers("LoginNode", "OneClickLogin", "token of the carrier")
wait("MainPage", 8) wait_gone("LoginNode")

-- A module opens the node as a screen with a way back.
local before = sent("REQUEST_LOGIN_C2S")
open_node("LoginNode") wait(0.5)
find("LoginNode").LoginNode:ContentHideStatus(true) wait_still()
find("LoginNode/Content/Ways/Guest/Words/Word").Label:SetText("返回")
tap("Ways/Guest") wait_gone("LoginNode", 3)
expect(sent("REQUEST_LOGIN_C2S"), before)

-- Some channels bring children that are not asked the first questions.
for channel, is_asked in pairs { DouYin = false, other = true } do
    start { page = "LoginPage", device = channel, channel = channel, isNew = true }
    wait("Ways/Guest") tap("Agreement/Box") tap("Ways/Guest")
    wait(is_asked and "QuestionsAssessedPage" or "MainPage", 8)
end
