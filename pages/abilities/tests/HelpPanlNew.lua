-- What an ability is: its sign moves once, the back key closes it.
go_home()
tap("Bar/Tabs/GameListPanl")
wait_still()
tap(find_all("Head/Help")[1])
wait("什么是观察力")
wait(0.5)

expect(find("Signs/20/Ring").Picture.filled < 0.9)
back()
wait_gone("什么是观察力")
tap(find_all("Head/Help")[1])
wait(0.5)
expect(find("Signs/20/Ring").Picture.filled, 1)
wait_still()

tap("HelpPanlNew/Card/Close")
wait_gone("HelpPanlNew")
expect_visible("GameListPanl")
