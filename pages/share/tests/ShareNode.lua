for shape, size in pairs { long = { 1080, 2400 }, tablet = { 1440, 1920 }, phone = { 1080, 1920 } } do
    go_home { size = size, apps = { "Wechat" }, sharePage = "https://share.invalid" }
    open_node("ParentsControlNode") wait_still()
    tap("推荐给朋友")
    wait("ShareNode") wait_still()
    picture("ShareNode-" .. shape .. ".png")
end

tap("ShareNode/Slide/Sheet/QQ/Name") -- The word below a button belongs to it.
wait("您还没有安装QQ", 1)
wait(3)
tap("ShareNode/Slide/Sheet/Moments")
wait_gone("ShareNode")
expect(phone()[#phone()]:match("^wechat.WechatShareUtil.ShareUrl%(1, https://share.invalid, Pellavo, .*%d%d+ bytes%)$") ~= nil)
for _, answer in ipairs { { "Wechat", "-2", "已取消分享" }, { "Wechat", "-3", "分享失败" }, { "Wechat", "abc", "分享失败" },
    { "QQ", "0", "分享成功" }, { "QQ", "1", "已取消分享" }, { "QQ", "2", "分享失败" } } do
    phone_answers("ShareManager", answer[1] .. "CallBack", answer[2])
    wait(answer[3], 1)
    wait(3)
end

tap("推荐给朋友")
wait("ShareNode") wait_still()
tap("ShareNode/Slide/Sheet/Wechat")
phone_answers("ShareManager", "WechatCallBack", "Success")
wait("分享成功", 1)
wait(3)

tap("推荐给朋友")
wait("ShareNode") wait_still()
back()
wait_gone("ShareNode")
expect_visible("ParentsControlNode")

-- A picture that a child has painted
go_home { apps = { "QQ" } }
start_game(33, 5, 1)
wait("SingleGame33", 10) wait_gone("LoadingPage") wait(0.5)
tap("Row/Select") wait(0.6)
tap("Share")
wait("ShareNode", 8) wait_still()
tap("同意") wait("已保存", 1) wait_gone("已保存", 5)
picture("ShareNode-picture.png")
tap("ShareNode/Slide/Sheet/QQ")
wait_gone("ShareNode")
expect(phone()[#phone()]:match("^qq.QQShareUtil.QQShareImage%(.*/shareImg.jpg, Pellavo%)$") ~= nil)
expect_visible("Palette")
