-- What an ability is: its sign moves once, and once more after a game; the back key closes it.
go_home()
local function open()
    tap("Bar/Tabs/GameListPanl")
    wait_still()
    tap(find_all("Head/Help")[1])
    wait("HelpPanlNew")
    wait(0.5)
    return find("Ring", find("HelpPanlNew")).Picture.filled
end
expect(open() < 0.9)
back()
wait_gone("HelpPanlNew")
for _, sound in ipairs(sounds()) do expect(not sound.clip:find("Ability_")) end
expect(open(), 1)
wait_still()
tap("HelpPanlNew/Card/Close")
wait_gone("HelpPanlNew")
expect_visible("GameListPanl")

start_game(1, 1, 1)
wait(function() local game = playing() return game and game.isOpen end)
SingleGameManager.Instance():GameExit(false, false)
wait_gone("SingleGameRootNode") wait_still()
expect(open() < 0.9)
