-- What an ability is: its sign moves once, the back key closes it.
go_home()
tap("Bar/Tabs/GameListPanl")
wait_still()
local function open()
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
