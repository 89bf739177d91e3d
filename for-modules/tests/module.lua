-- The module of docs/modules.md, word by word: published, loaded, and gone again with the next update.
local module = project_file("docs/modules.md"):match("```lua\n(.-)```")
publish("commonresources/hotfix", signed(module))
go_home { device = "anna" }
give { days = 3 }
wait_still()
tap("Greeting")
wait("ChooseTip/Panel/Sure")
expect(visible(ask("REQUEST_USER_INFO_C2S").simpleInfo.nickName .. "，你在游戏3里有0颗星星！再玩一关？"))
tap("看报告")
wait("第 2 天")
wait_still()
find("GrowthReportNode"):Close(false)
wait_gone("GrowthReportNode")
tap("Greeting")
wait("ChooseTip/Panel/Sure")
tap("玩")
wait(function() return playing() and playing().isOpen end, 20)
expect(playing().level, 2)
expect(find("Game3Node") ~= nil)

-- Each right tap counts twice.
start_game(9, 1, 1)
wait(function() return playing() and playing().isOpen end, 20)
local function right(card) return card.isInUse and card.isAnswer and not card.isCaught and math.abs(place_of(card).x) < 400 end
local card
wait(function()
    for _, one in ipairs(find_all("Game9Card")) do if right(one) then card = one return true end end
end, 20)
tap(card)
wait(0.1)
expect(playing().right, 2)

-- It brings a screen of its own.
local template, class = project_file("docs/modules.md"):match("```\n(RiddleNode.-)```\n```lua\n(.-)```")
publish("uiresources/node/riddlenode", template)
publish("commonresources/hotfix", signed(class))
start { device = "anna" }
wait("TrainPanl")
open_node("RiddleNode")
wait("什么东西越洗越脏？") wait_still()
picture("riddle.png")
back()
wait_gone("RiddleNode")

publish("commonresources/hotfix", signed("-- All is in the app by now."))
start { device = "anna" }
wait("TrainPanl") wait(1)
expect(visible("Greeting"), false)
