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

-- A game without difficult levels, and with pages that are not full: the level that comes next is on its own page.
publish("commonresources/config/freemodegamelevelconfig", [==[[
{"GameID": 1, "Name": "30013000410", "MinLevel": 1, "MaxLevel": 10, "GameGrade": 1, "IsDisplay": 1},
{"GameID": 1, "Name": "30013000420", "MinLevel": 11, "MaxLevel": 20, "GameGrade": 2, "IsDisplay": 1}]]==])
publish("commonresources/config/freegamelvlock", '[{"GameID": 1, "Age": 4, "IsCanPlayLv": "11"}]')
go_home {}
choose_game("找不同")
screen = find("GameReadyNode").GameReadyNode
screen.lv.isActive = false
screen.levelGroups.object.isActive = true
screen.levelGroups:CreatItem()
screen.levelGroups:OutLineRefresh()
wait(1.5)
expect(count("Groups/Dots/0") + count("Groups/Dots/3"), 2)
expect(find("Groups/Dots/2").Toggle.isSet)
expect(find("Tabs/Medium").Tab.isSet)
