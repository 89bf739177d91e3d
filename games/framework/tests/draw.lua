-- A tap on a drawing starts its game: once for two quick taps, and although an answer was lost.
publish("uiresources/page/mainpage/prefab/gamelistpanl", [[
X         fill=0  GameListPanl isOn=no mainContent=Drawing
  Drawing size=224,224  RoundRectangleImage  GameDrawItem icon=Drawing id=1 level=2
]])
go_home {}
tap("Bar/Tabs/GameListPanl")
wait("Drawing")
wait(1)
trouble("Refused", "REQUEST_START_GAME_C2S", 1)
tap("Drawing")
tap("Drawing")
wait("SingleGame1", 5)
expect(sent("REQUEST_START_GAME_C2S"), 2)
