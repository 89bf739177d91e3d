-- The child's picture alone
go_home()
give { coins = 10 }
open_node("HeadExchangeNode")
wait_still()
expect(count("Things/100013"), 0)
tap("Things/100002")
wait("要用金币换它吗？")
wait(0.5)
tap("ChooseTip/Panel/Sure")
wait(function() return visible("Things/100002/Chosen") end)
expect(ask("REQUEST_USER_INFO_C2S").simpleInfo.avatar, "shop_avatar_100002")
tap("Things/100001") -- free
wait(function() return visible("Things/100001/Chosen") end)
tap("Top/Coins")
back()
wait_gone("HeadExchangeNode")
