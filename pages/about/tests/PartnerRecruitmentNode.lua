for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    go_home { size = size }
    open_node("PartnerRecruitmentNode")
    wait("PartnerRecruitmentNode")
    wait_still()
    picture("PartnerRecruitmentNode-" .. shape .. ".png")
end
expect(not visible("联系我们"))

go_home { serviceWechat = "pellavo" }
open_node("PartnerRecruitmentNode") wait_still()
tap("联系我们") wait_still()
picture("AddWechatPanel.png")
tap("复制")
wait("复制成功", 2)
wait_gone("复制成功")
back() wait_gone("加微信聊聊")
expect_visible("PartnerRecruitmentNode")
