-- In a page, what leads home may still be on its way when the parents have agreed: the lights of the path move until then.
start { device = "new" }
pieces("coming")
tap("Consent/Sure")
wait(6)
expect_visible("正在点亮小路…")
pieces("lost") -- and comes back
wait(3)
expect(not visible("LoginPage"))
pieces("here")
wait("LoginPage", 3)
