-- The levels by difficulty, as a replaced method would show them: pages, tabs and dots go together, and a tap plays.
go_home()
choose_game("找不同")
local screen = find("GameReadyNode").GameReadyNode
screen.lv.isActive = false
screen.levelGroups.object.isActive = true
screen.levelGroups:CreatItem()
expect(#screen.levelGroups.lvItems, 20)
screen.levelGroups:OutLineRefresh()
wait(1.5)
picture("groups.png")
expect(screen.levelGroups:isLock(4, { 1, 2, 3 }), true)
expect(screen.levelGroups:isLock(5, { 1, 2, 3 }), false)
tap("困难")
wait(1.5)
picture("groups-hard.png")
tap("List/2/Level") -- locked: it says why
wait("先玩前面的关卡，才能打开这一关哦。")
tap("AlertTip/Panel/Sure")
wait_gone("AlertTip")
tap("简单")
wait(1.5)
tap("List/0/Level")
wait("SingleGame1", 5)
