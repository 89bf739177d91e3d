-- Without a network it says so in one box; a tap looks again, and the start goes on as soon as there is one.
start { device = "train", network = false }
wait("Consent")
tap("Child") -- The agreements need no network.
wait("AgreementNode")
wait("AlertTip") -- It is told once.
tap("AlertTip/Panel/Sure")
back()
wait(0.2)
tap("Consent/Sure")
wait("现在连不上网络，请检查网络后再试。")
tap("ChooseTip/Panel/Sure")
wait(5)
expect_visible("AlertTip")
tap("AlertTip/Panel/Sure")
wait(0.5)
expect_visible("AlertTip")
network(true)
tap("AlertTip/Panel/Sure")
wait("LoginPage")

start { device = "train", network = false }
wait("ChooseTip")
tap("Cancel")
expect(has_quit())
