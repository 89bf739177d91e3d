-- A newer app is offered once, with its notes; who declines plays on. One that must be had is fetched and installed.
local function enter(device)
    start { device = device }
    wait(0.2)
    if visible("Consent") then tap("Consent/Sure") end
end
release("9.0.0", false, "1. 新来了两个游戏：小火车和影子朋友。\n2. 亮亮有了六顶新帽子，在衣橱里等你。")
enter("anna")
wait("v9.0.0版本更新")
wait(1)
tap("Later")
wait("LoginPage")
enter("anna")
wait("LoginPage")

enter("ben")
wait("v9.0.0版本更新")
tap("Update") -- There is no store on this device, so the start goes on.
wait("LoginPage")

release("9.0.0", true)
enter("anna")
wait("检测到新版本[V9.0.0]")
tap("Sure")
wait("UpdateVersionNode")
wait(3)
offer("tivora_app/apk/9.0.0/loc_own.apk", string.rep("app", 1000))
network(false)
wait(3)
network(true)
wait(function() return has_quit() end, 40)
expect(phone()[#phone()]:match("^Tool.InstallApk%(.*/apk/loc_own.apk%)$") ~= nil)

release("2.6.0") -- an older server
enter("anna")
wait("LoginPage")
release()
