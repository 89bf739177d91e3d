-- Three lists of a game's levels: what is open, what is locked and says why, and the way back to the same list.
local locked, needs_network = "先玩前面的关卡，才能打开这一关哦。", "这一关要联网才能玩哦。"
local special = '{"GameID": 1, "GameName": "30021001010", "GameDisplaySpriteFileName": "gamedisplay_1", '
    .. '"GameAbilityMainType": 20, "IncreaseAbility": "201", "DepthDataTitle": "30021001010", '
    .. '"GameDescription": "30021001020", "BriefTeachDes": "30021001030", "CanSkipLevel": 1, "Special": 1}'
publish("commonresources/config/gameconfig", "[" .. special .. "]")
local function win(level, stars)
    enter_level(1, level)
    end_play(stars, false)
    wait("LibertyPnl")
    wait_still()
    back()
    wait("MainPage", 10)
    wait_gone("LoadingPage")
    wait_still()
end
local function close_all()
    while visible("GameReadyNode") or visible("GameLVListNode") or visible("SpecialNode") do
        back()
        wait_still()
    end
end

go_home()
win(1, 3)
win(8, 2)
close_all()

-- With stars and locks; what comes next shines, and its panel stands at the top.
open_levels(1)
wait("Levels/Level")
wait_still()
expect(count("Level/Light"), 1)
expect(find("Light/Number").text, "9")
expect(count("Stars/Three") + count("Stars/Two"), 2)
tap("Lock")
wait(locked)
tap("AlertTip/Panel/Sure")
wait_gone("AlertTip")

-- The special levels: 1, 2, 8 and 9 are open.
tap("Ways/Special")
wait("SpecialNode")
wait_still()
expect(count("EasyLevels/Go") + count("Row/Go"), 3)
tap("第三关")
wait(locked)
tap("AlertTip/Panel/Sure")
wait_gone("AlertTip")
tap("Tabs/Medium")
wait_still()
tap("第九关")
wait("SingleGame1", 10)
wait_gone("LoadingPage")
wait_still()

-- After it the same list opens again, on its tab.
end_play(3, false)
wait("LibertyPnl")
wait_still()
back()
wait("SpecialNode", 10)
wait_still()
expect(find("Tabs/Medium").Tab.isSet)
back()
wait_still()
expect_visible("GameReadyNode")
close_all()

-- When the server's answer does not come, what this device knows is shown.
trouble("LostRequest", "REQUEST_GAME_LEVEL_RECORD_C2S", 20)
open_levels(1)
wait("Level/Lock", 4)
trouble()
close_all()

-- Who leaves before a level comes is not thrown into it.
open_levels(1)
wait("Level/Light") wait_still()
trouble("Late", "REQUEST_START_GAME_C2S", 1)
tap("Level/Light")
wait(0.2)
back()
wait(6)
expect(not visible("SingleGame1"))

-- Each level at once, without the server
open_level_picker(2)
open_level_picker(1) -- in place of the other game's
wait_still()
expect(count("LevelItem"), 20)
tap("List/12")
wait("SingleGame1", 10)
wait_gone("LoadingPage")

-- Without a network those are open that a child of its age begins with.
go_home {}
win(1, 1)
close_all()
network(false)
wait(1)
open_levels(1)
wait("没有网络啦，请检查网络后点“确定”重试。")
tap("AlertTip/Panel/Sure")
wait_gone("AlertTip")
wait("Level/Lock")
expect(count("Level/Lock"), 16)
tap("Level/Lock")
wait(needs_network)
