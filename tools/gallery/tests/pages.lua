-- Every page shows what it promises, and answers.
start { screen = "Gallery/Gallery" }
local function turn() drag({ 500, -820 }, { -300, -820 }, 0.2) wait(1) end

expect_visible("Pictures")
turn()
tap("Panel/Start")
tap("Panel/Gift")
expect_visible("点了 2 下")
tap("Panel/Sound")
expect(find("Panel/Sound").isSet)

turn()
tap("Styles/Field")
write("小满")
expect_visible("你好，小满！")

turn()
expect(not visible("Pig"))
drag("Bear", "Rabbit", 0.2)
wait(1)
expect_visible("Pig")

turn()
tap("Again")
wait(2)
local lamps = find_all("Lamp")
expect(lamps[1].at.x, lamps[5].at.x)

turn()
tap("Player/Play")
tap("Bells")
wait(0.5)
expect(sounds()[1].clip, "bgm_kid")

drag({ -300, -850 }, { 300, -850 }, 0.2) -- back
wait(1)
expect(#sounds(), 0) -- A page that is not seen is not heard.
