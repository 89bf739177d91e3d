-- The my tab and the parents' settings: what is switched stays, with and without a network.
local function open_settings()
    tap("Settings/Parents")
    wait("ParentsVerifyNode/Ring") wait_still()
    turn_ring()
    wait("ParentsControlNode/View") wait_still()
end
local function photo()
    open_node("GroupPhotoNode") wait("请在设置中打开权限", 3) wait_gone("请在设置中打开权限", 5)
    tap("Shutter") wait("保存照片", 2) wait(0.6)
    picture("photo.png", "Taken/Paper/Photo")
    back() wait(0.3) back() wait_gone("GroupPhotoNode")
    local file <close> = io.open("photo.png", "rb")
    return file:read("a")
end
local function is_on(row) return visible("ParentsControlNode/View/List/Switches/" .. row .. "/Words/Switch/Track/On") end

go_home { device = "anna", website = "https://maker.invalid", apps = {} }
tap("Tabs/MyPanl") wait(1)
tap("官方网站")
wait(function() return table.concat(phone(), " "):find("https://maker.invalid", 1, true) end)
picture("my.png")
for way, node in pairs { ["Child/Data"] = "PersonalDataNode", ["Tiles/Prizes"] = "BoxNode", ["Tiles/Wishes"] = "TaskPreferenceNode" } do
    tap(way) wait(node) wait(1)
    back() wait_gone(node) wait(0.5)
end

open_settings()
picture("settings.png")
tap("Music/Words/Switch") tap("Light/Words/Switch") wait(0.5)
expect_visible("EyeShiedPnl")
expect(not is_on("Music") and is_on("Sound"))
local told = ask("REQUEST_USER_ACTION_C2S", '{"actions": [{"type": 22}]}').actions[1]
expect(not told.finish)
tap("Help/Cache") wait("Cache/Panel") back() wait_gone("Cache/Panel")
expect_visible("ParentsControlNode/View")
tap("Help/Courses") wait("(共6节)") back() wait_gone("ParentsVideoNode") wait_still()
tap("Help/Version") wait(2)
back() wait(1)
if visible("ParentsControlNode/View") then back() end
wait_gone("ParentsControlNode")

local inWarmLight = photo() -- is not seen on it

-- Without a network by the parents' own wish: nothing complains, and a switch is told later.
tap("Settings/Offline/Words/Switch")
wait("确定") wait_still() tap("取消") wait(0.5)
expect(not visible("Settings/Offline/Words/Switch/Track/On"))
tap("Settings/Offline/Words/Switch")
wait("确定") wait_still() tap("确定") wait(1)
expect_visible("Settings/Offline/Words/Switch/Track/On")
picture("offline.png")
open_settings()
expect(not visible("退出登录"))
tap("Sound/Words/Switch")
back() wait_gone("ParentsControlNode") wait_still()
tap("Settings/Offline/Words/Switch") wait(3)
expect(not visible("Settings/Offline/Words/Switch/Track/On"))
expect(not ask("REQUEST_USER_ACTION_C2S", '{"actions": [{"type": 4}]}').actions[1].finish)

start { device = "anna" }
wait(function() return sounds()[1] end)
expect(sounds()[1].volume, 0) -- The greeting, too
wait("TrainPanl", 30) wait(2)
expect(not visible("EyeShiedPnl"))
expect(photo() == inWarmLight)
tap("Tabs/MyPanl") wait(1)
open_settings()
expect(not is_on("Music") and not is_on("Sound"))
drag({ 0, -300 }, { 0, 300 }, 0.3) wait_still() tap("Leave/Exit") wait("确定") wait_still() tap("确定")
wait("LoginNode", 10)
