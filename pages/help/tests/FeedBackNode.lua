-- A feedback with pictures arrives, is replied to, and the my tab says so.
local function type_text(text) find("Words/Field/Text").InputField:SetText(text) end
local function pick(file)
    tap("Add")
    phone_answers("NativePhotosTool", "GetTakeImagePath", file)
    wait(0.5)
end

go_home()
picture("photo.png")
open_node("FeedBackNode") wait_still()
picture("form.png")
tap("提交")
wait("请至少输入5个字", 2) wait_gone("请至少输入5个字", 5)
type_text("游戏很好玩")
type_text("游戏很好玩☀")
wait("暂不支持输入emoji", 2) wait_gone("暂不支持输入emoji", 5)
expect(find("Words/Field/Text").text, "游戏很好玩")

local shot = "photo.png"
pick(shot) pick(shot) pick(shot)
expect_visible("3/3")
expect(not visible("Add"))
tap("Two/Remove") wait(0.3)
expect_visible("2/3")
tap("问题反馈") wait(0.3)
picture("written.png")

network(false) wait(1)
tap("提交") wait(4)
expect_visible("FeedBackNode/Write/Send")
expect(find("Words/Field/Text").text, "游戏很好玩") -- nothing is lost
network(true) wait(2) wait_still()
tap("提交")
wait("谢谢您，我们收到了！", 6)
wait_gone("FeedBackNode", 5)

wait(6) -- The service replies.
tap("Tabs/MyPanl") wait(1)
expect_visible("Settings/Service/Dot")
open_node("FeedBackNode") wait_still()
tap("看回复") wait(2)
picture("replies.png")
expect_visible("客服回复")
tap("帮助") wait_still()
expect_visible("账号与登录")
back() wait_gone("HelperCenterNode")
back() wait_gone("FeedBackNode") wait(0.5)
expect(not visible("Settings/Service/Dot"))
