-- New content is fetched while a bar moves. However often the connection breaks, nothing broken comes into use.
for number = 1, 6 do
    publish("uiresources/page/new" .. number, "New" .. number .. " fill=0 Picture color=#FF00FF\n" .. string.rep("#", 400000))
end
publish("uiresources/page/loginpage/prefab/loginpage", "X fill=0 LoginPage\n  Old Label text=old")
local function cut_off()
    wait("UpdateVersionNode")
    for _ = 1, 3 do
        wait(0.02)
        network(false)
        wait(3)
        network(true)
        wait(0.02)
    end
    wait("重试") -- It has told that it gets nowhere.
end
start { device = "anna" }
wait("Consent")
tap("Consent/Sure")
cut_off()
tap("先玩")
wait("Guest") -- Until all is there, what was there before serves as a whole.
expect(visible("LoginPage/Old"), false)

start { device = "anna" }
cut_off()
expect(visible("Skip"), false) -- It would stand half below the bar.
publish("uiresources/page/loginpage/prefab/loginpage", "X fill=0 LoginPage\n  Fresh Label text=new") -- by now
tap("重试")
wait("LoginPage/Fresh", 30) -- It holds at once.

start { device = "anna" } -- All is there now.
wait("LoginPage", 2)
