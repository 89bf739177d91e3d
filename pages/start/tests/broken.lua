-- Content that was published broken neither ends the start nor keeps the next update away.
for _, name in ipairs { "uiresources/page/startpage/prefab/startpage", "prefab/mainscene" } do
    publish("2.7.1", name, "X fill=0\n  + NoSuchThing at=1\n")
end
start { device = "anna" }
wait("Consent")
tap("Consent/Sure")
wait("LoginPage", 30) -- Now the device has it.

publish("2.7.2", "uiresources/page/loginpage/prefab/loginpage", "X fill=0 LoginPage\n  Fresh Label text=new")
start { device = "anna" }
wait("LoginPage/Fresh", 30)
