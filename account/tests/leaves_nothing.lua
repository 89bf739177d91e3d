-- A family has used all that leaves traces. Then it deletes its account, and nothing is found of it, byte by byte.
local function code() return console():match("(%d+)$") end
local function says(text) wait(text, 6) wait_gone(text, 8) end
local machine = { device = "mother", apps = { "Wechat", "QQ" }, sharePage = "https://share.invalid" }

start(machine)
wait("Consent") LogUtils.LogError("before the sign-in", false) tap("Consent/Sure")
wait("Guest") tap("Agreement/Box") tap("Guest")
wait("TrainPanl") wait_gone("LoginNode") wait(1)
ask("REQUEST_RESET_USER_INFO_C2S", '{"simpleInfo": {"nickName": "石榴籽"}}')
start(machine) -- It sends the records of errors.
wait("TrainPanl", 20) wait(1)
LogUtils.LogError("afterwards", false)

open_node("BindWQNode") wait_still()
tap("Phone/Bind")
tap("Number/Text") write("13877766655") tap("GetCode") says("验证码已发送。")
tap("Code/Text") write(code()) tap("确定") says("绑定成功。")
back() wait_gone("BindWQNode")

picture("photo.png")
open_node("FeedBackNode") wait_still()
find("Words/Field/Text").InputField:SetText("小鱼游得太快")
tap("Picture1/Add") phone_answers("NativePhotosTool", "GetTakeImagePath", "photo.png") wait(1)
tap("提交") wait("谢谢您的反馈！", 8) wait_gone("FeedBackNode", 5)

enter_level(33, 1) wait(0.5) -- A painting, sent to somebody
tap("Row/Select") wait(0.6)
tap(find_all("Paints/Paint")[2]) draw({ { -300, 200 }, { 300, -200 } }, 3000)
tap("Share") wait("同意", 8) wait_still() tap("同意") wait("已保存", 2) wait_still()
tap("Sheet/QQ") wait_gone("ShareNode") wait(1)
back() wait(1) -- keeps the painting

open_node("DeepEvaluationNode") wait_still() -- A card with the nickname, shared by its link
tap("Base/Go") wait_still() tap("Menu/Go") wait("1/16") wait_still()
for _ = 1, 16 do
    wait(0.6) wait_still()
    for _, one in ipairs(find_all("EvaQuestionAnswer")) do
        if visible(one) then tap(one) break end
    end
end
wait("测评报告", 8) wait_still()
tap("分享") wait("ShareNode") wait_still() tap("Sheet/Wechat") wait_gone("ShareNode", 6)

enter_level(1, 1)
trouble("LostRequest", "REPORT_GAME_SETTLE_C2S") -- Nobody hears of this result.
wait(1) end_play(2, false) wait("LibertyPnl", 20) wait(2)

local marks = { MiscUtils.GetDeviceUniqueIdentifier(), "石榴籽", "13877766655", "小鱼游得太快", ".jpg", "error_log/", "LogError/", "/offline/", "/draw/" }
for _, mark in ipairs(marks) do expect(#traces(mark) > 0) end

back() wait(2)
open_node("LogOutNode") wait_still()
tap("Body/LogOut") wait_still()
tap("Field/Text") write("确认注销账号") tap("Panel/Sure")
wait("给家长的话", 10) wait(1)
for _, mark in ipairs(marks) do expect(table.concat(traces(mark), " "), "") end
local asked = phone()
expect(asked[#asked - 1], "Tool.forget()")
expect(asked[#asked]:match("^Tool.setReminder%(, ,") ~= nil) -- on no day

-- Nor is there when the app was ended before it heard of it.
go_home { device = "father" }
ask("REQUEST_RESET_USER_INFO_C2S", '{"simpleInfo": {"nickName": "石榴籽"}}')
give { coins = 1 }
expect(#traces("石榴籽") > 1)
open_node("LogOutNode") wait_still()
tap("Body/LogOut") wait_still()
tap("Field/Text") write("确认注销账号")
trouble("LostAnswer", "REQUEST_CANCEL_ACCOUNT_C2S", 1)
tap("Panel/Sure") wait(0.5)
start { device = "father" }
wait("给家长的话", 15) wait(1)
expect(table.concat(traces("石榴籽"), " "), "")
