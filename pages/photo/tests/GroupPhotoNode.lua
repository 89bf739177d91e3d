-- The camera's picture in four frames, and the photo that is taken, kept and sent.
go_home { apps = { "Wechat" } }
picture("child.png")
camera("child.png")
allow(false)
open_node("GroupPhotoNode")
wait("请在设置中打开权限", 3) wait_gone("请在设置中打开权限", 5)
expect(not visible("Meadow/View"))
allow(true) wait("Meadow/View", 2)
expect(not visible("Turn"))
pause(true) wait_gone("Meadow/View", 1) -- Nobody is watched from the background.
pause(false) wait("Meadow/View", 1)
back() wait_gone("GroupPhotoNode")

camera("child.png")
network(false) -- It needs none.
open_node("GroupPhotoNode") wait("确定", 2) wait_still() tap("确定") wait(0.3)
picture("framing.png")
for _, caption in ipairs { "飞到太空去！", "今天开派对！", "海底的小鱼来啦！", "和亮亮在草地上！" } do
    tap("Left") wait(caption, 2) wait(0.3)
end
tap("Right") wait("海底的小鱼来啦！", 2) wait(0.5)
tap("Turn") wait(0.3)
tap("Left") tap("Shutter") wait("保存照片", 2) wait(0.6) -- The photo waits for the frame.
picture("taken.png")
back() wait(0.3) -- to the camera
network(true)

local function shoot() tap("Shutter") wait("保存照片", 2) wait(0.5) end
local function share(answer, tip)
    tap("Taken/Moments") wait(1.1)
    phone_answers("ShareManager", "WechatCallBack", answer)
    wait(tip, 1) wait_gone(tip, 5)
end
shoot()
tap("Taken/QQ") wait("您还没有安装QQ", 1) wait_gone("您还没有安装QQ", 5)
share("-2", "已取消分享")
expect(phone()[#phone()]:match("^wechat.WechatShareUtil.ShareImage%(1, %d+ bytes") ~= nil)
tap("Again") wait(0.3)
shoot()
phone_answers("ShareManager", "WechatCallBack", "0") -- to the photo before this one
wait("分享成功", 1) wait_gone("分享成功", 5)
expect_visible("保存照片")
share("0", "分享成功")
expect_visible("Shutter")

shoot()
allow(false)
tap("保存照片") tap("同意") wait("请在设置中打开权限", 1) wait_gone("请在设置中打开权限", 5)
allow(true)
tap("保存照片") wait("已保存", 3) wait_gone("已保存", 5)
expect_visible("Shutter")
tap("Content/Back") wait_gone("GroupPhotoNode")

camera()
open_node("GroupPhotoNode")
wait("相机打不开。别的应用在用它吗？", 4) wait_gone("相机打不开。别的应用在用它吗？", 5)
camera("child.png")
wait("Meadow/View", 3)
