-- The server rests: the first page says why, and looks again when asked to.
rest('[{"type":"1","value":"小路正在换新灯，今天 14:00 就好。"},{"type":"2","value":"http://server/lamps.png"},{"type":"3","value":"?"},{"type":"1","value":"练习记录都好好的，待会儿见！"}]')
start { device = "anna" }
wait("Consent")
tap("Consent/Sure")
wait("练习记录都好好的，待会儿见！")
wait(0.5)
tap("Leave")
expect(has_quit())

-- Who tries again finds it resting still, and plays as without a network; or it is back.
start { device = "anna" }
wait("Notice/Panel/Again") wait(0.5)
tap("Notice/Panel/Again")
wait("MainPage", 5)
start { device = "anna" }
wait("Notice/Panel/Again") wait(0.5)
rest()
tap("Notice/Panel/Again")
wait("LoginPage", 5)
rest('[{"type":"1","value":"?"}]')

start { device = "anna", channel = "Test" } -- At work nobody is asked whether it runs.
wait("LoginPage")

rest("what no app can read")
start { device = "anna" }
wait("ChooseTip")
tap("ChooseTip/Panel/Sure")
wait("LoginPage")
rest()
