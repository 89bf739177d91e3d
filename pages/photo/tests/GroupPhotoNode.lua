-- The camera's picture in four frames, and the photo that is taken and kept.
go_home { apps = { "Wechat" } }
open_node("GroupPhotoNode")
wait("请在设置中打开权限", 3) wait_gone("请在设置中打开权限", 5) -- There is no camera yet.
back() wait_gone("GroupPhotoNode")

picture("child.png")
camera("child.png") camera("child.png")
open_node("GroupPhotoNode")
wait("和亮亮在草地上！", 2) wait(0.6)
picture("framing.png")
for _, caption in ipairs { "飞到太空去！", "今天开派对！", "海底的小鱼来啦！", "和亮亮在草地上！" } do
    tap("Left") wait(caption, 2) wait(0.3)
end
tap("Right") wait("海底的小鱼来啦！", 2) wait(0.5)
tap("Turn") wait(0.3)
tap("Shutter") wait("保存照片", 2) wait(0.6)
picture("taken.png")
back() wait(0.3) -- to the camera
tap("Shutter") wait("保存照片", 2) tap("Again") wait(0.3)

tap("Shutter") wait("保存照片", 2) wait(0.5)
tap("Taken/QQ") wait("您还没有安装QQ", 1) wait_gone("您还没有安装QQ", 5)
tap("Taken/Moments") wait(0.5)
expect(phone()[#phone()]:match("^wechat.WechatShareUtil.ShareImage%(1, %d+ bytes") ~= nil)
expect(visible("Shutter"))

tap("Shutter") wait("保存照片", 2)
tap("保存照片") tap("同意") wait(0.5)
tap("保存照片") wait("已保存", 3) wait_gone("已保存", 5)
expect(visible("Shutter"))
tap("Content/Back") wait_gone("GroupPhotoNode")
