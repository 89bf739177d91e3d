-- A feedback with pictures arrives, is replied to, and the my tab says so. What goes wrong on the way loses nothing.
local function type_text(text) find("Words/Field/Text").InputField:SetText(text) end
local function pick(place, file)
    tap(place .. "/Add")
    phone_answers("NativePhotosTool", "GetTakeImagePath", file)
    wait(0.5)
end
local function says(text) wait(text, 4) wait_gone(text, 5) end
local failure = "没有发送成功，请稍后再试。"

go_home()
picture("photo.png")
open_node("FeedBackNode") wait_still()
picture("form.png")
tap("提交")
says("请至少输入5个字")
type_text("游戏很好玩")
type_text("游戏很好玩☀")
says("暂不支持输入emoji")
expect(find("Words/Field/Text").text, "游戏很好玩")

pick("Picture1", "") -- The person went back.
expect(not visible("没有拿到图片，请再试一次。"))
pick("Picture1", "Fail")
says("没有拿到图片，请再试一次。")
pick("Picture1", "form.png") pick("Picture1", "photo.png") -- in its place
expect_visible("1/3")
pick("Picture2", "photo.png") pick("Picture3", "photo.png")
expect_visible("3/3")
local remove = place_of(find("Picture1/Remove"))
tap(remove) press(remove) lift() wait(0.5) -- A double tap removes one.
expect_visible("2/3")
tap("问题反馈") wait(0.3)
picture("written.png")

-- A network that is slow: the back key ends it, and the form is still there.
trouble("Late", "upload", 1)
tap("提交") wait(1)
picture("uploading.png")
back() wait(6)
expect(sent("REPORT_FEEDBACK_C2S"), 0)
-- A picture does not arrive; then the network goes; then the server hears of nothing.
for _, break_it in ipairs {
    function() trouble("CutAnswer", "upload", 1) end,
    function() network(false) end,
    function() network(true) wait(2) trouble("LostRequest", "REPORT_FEEDBACK_C2S") end,
} do
    break_it()
    tap("提交")
    says(failure)
    expect(find("Words/Field/Text").text, "游戏很好玩")
    expect_visible("2/3")
end
trouble()
back() wait_gone("FeedBackNode") -- What was written waits there.
open_node("FeedBackNode") wait_still()
expect(find("Words/Field/Text").text, "游戏很好玩")
pick("Picture1", "photo.png")
tap("问题反馈")
tap("提交")
wait("谢谢您的反馈！", 6)
wait_gone("FeedBackNode", 5)

wait(6) -- The service replies.
tap("Tabs/MyPanl") wait(1)
expect_visible("Settings/Service/Dot")
open_node("FeedBackNode") wait_still()
trouble("LostRequest", "REQUEST_FEEDBACK_LIST_C2S")
tap("看回复")
wait("网络有点慢，请再点一次。", 4)
picture("lost.png")
trouble()
tap("Replies/Lost") wait(2)
picture("replies.png")
expect_visible("客服回复")
tap("帮助") wait_still()
expect_visible("账号与登录")
back() wait_gone("HelperCenterNode")
back() wait_gone("FeedBackNode") wait(0.5)
expect(not visible("Settings/Service/Dot"))

-- From the window on the home page: each press of the back key closes one thing.
find("MainPage"):Child("ServiceTip"):SetActive(true)
wait_still()
picture("tip.png")
tap("联系客服") wait_still()
back() wait_gone("FeedBackNode")
expect_visible("ServiceTip")
back() wait_gone("ServiceTip")
