-- Content that was published broken neither ends the start nor keeps the next update away.
for _, name in ipairs { "uiresources/page/startpage/prefab/startpage", "prefab/mainscene" } do
    publish(name, "X fill=0\n  + NoSuchThing at=1\n")
end
publish("commonresources/config/languageconfig", "[{ words")
publish("commonresources/config/gameconfig", '[{"Nothing": 1}, 2]')
publish("commonresources/sprite/common/button", "no pictures")
start { device = "anna" }
wait("Consent")
tap("Consent/Sure")
wait("LoginPage", 30) -- Now the device has it.

publish("uiresources/page/loginpage/prefab/loginpage", "X fill=0 LoginPage\n  Fresh Label text=new")
start { device = "anna" }
wait("LoginPage/Fresh", 30)

-- Nor does a broken table or picture show: what the app has brought serves.
tap("Agreement/Box") tap("Guest")
wait("MainPage", 30)
for _, line in ipairs(log()) do expect(not line:find("there is no picture")) end
choose_game("找不同")
expect_visible("开始训练")
