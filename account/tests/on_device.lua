-- The app that brings its own server promises only what stays true there, and shows the codes that nobody else can send.
go_home { device = "alone", isServerInside = true }
open_node("BindWQNode") wait_still()
expect_visible("绑定以后，两个孩子在这台设备上\n可以各有一个账号。")
picture("bind.png")
for visit = 1, 2 do -- Who comes back at once gets a code, too.
    if visit == 2 then tap("取消") wait_still() end
    tap("Phone/Bind") tap("Number/Text") write("13800007777")
    tap("GetCode")
    wait("验证码：" .. console():match("(%d+)$"), 3)
end
picture("code.png")
local code = console():match("(%d+)$")
expect(find("Code/Text").InputField.text, code) -- Nobody has to write it down.
tap("确定") wait("绑定成功。", 4)
for _, line in ipairs(log()) do expect(not tostring(line):find(code, 1, true)) end

for node, words in pairs {
    FeedBackNode = "这里写的只留在这台设备里，没有人会回复。",
    PromoterRecruitmentNode = "请身边的孩子和家长来玩一玩。",
    SetResetPasswordNode = "验证码",
} do
    start { device = "alone", isServerInside = true }
    wait("TrainPanl", 15) wait_gone("LoginNode")
    open_node(node) wait_still()
    expect_visible(words)
    picture(node .. ".png")
end

open_node("HelperCenterNode") wait_still()
tap("游戏与星星") wait_still()
expect_visible("游戏里没有声音？")
expect(not visible("“说单词”听不见孩子说话？")) -- The game is not offered.
