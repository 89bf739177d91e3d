-- Kinds, questions and answers; going back leads through them and then out.
go_home()
open_node("HelperCenterNode") wait_still()
picture("kinds.png")
tap("账号与登录") wait_still()
picture("questions.png")
tap("换了手机，练习记录还在吗？") wait_still()
picture("answer.png")
expect_visible("常见问题")
back() wait_still()
expect_visible("忘记密码怎么办？")
tap("Top/Back") wait_still()
tap("金币与装扮") wait(0.15) press({ 0, 600 }) lift() wait_still() -- a double tap
expect_visible("金币怎么来？")
expect(not visible("忘记密码怎么办？"))
back() wait_still()

tap("游戏与星星") wait_still()
expect_visible("“说单词”听不见孩子说话？")
back() wait_still()
back()
wait_gone("HelperCenterNode")

network(false) wait(1) -- Nobody can be written to now, but there are answers.
open_node("FeedBackNode")
wait("联网以后才能写反馈，先看看帮助吧。", 2) wait_gone("联网以后才能写反馈，先看看帮助吧。", 5)
expect_visible("帮助中心")
tap("网络与离线") wait_still()
expect_visible("没有网络能玩吗？")
