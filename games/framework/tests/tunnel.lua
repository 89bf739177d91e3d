-- The way through games when the network is slow, or goes and comes back: nothing is lost, and no button is dead.
local function is_open() return playing() and playing().isOpen end
local function leave() -- by the game's menu
    back() wait("Card/Leave") wait(0.5)
    tap("Card/Leave")
    wait("MainPage", 10) wait_gone("LoadingPage", 10) wait(1)
end
local function open_first_game()
    tap("Today/Panel/Start")
    wait("GameTaskListNode") wait_still()
    tap { 0, -700 } wait_still() -- the guide
    tap("Road/Video") wait("VideoPlayUPNode") wait(1) back() wait_gone("VideoPlayUPNode")
    wait("Video/Done")
    tap("Road/Game1")
    wait("GameReadyNode/Play") wait_still()
    tap { 0, 0 } wait_still()
end

-- ---- The day's plan goes on behind the tunnel ----
go_home {}
open_first_game()
tap("GameReadyNode/Play")
wait(is_open, 20)
network(false)
end_play(3, false)
wait("LibertyPnl") wait(2)
back() -- the alert
tap("LibertyPnl/Again")
wait("现在连不上网络，请检查网络后再试。")
tap("Panel/Cancel")
wait(1.5)
tap("LibertyPnl/Next")
wait("GameReadyNode/Play") wait_still()
expect(count("Sign/Glow"), 1) -- the game that comes now
picture("tunnel.png")
tap("GameReadyNode/Play")
wait("现在连不上网络，请检查网络后再试。")
network(true)
tap("Panel/Sure")
wait(is_open, 20)
wait(5) -- The result of before has gone by itself.
local places = ask("REQUEST_TASK_LIST_C2S").tasks.items
expect(places[1].finish)

-- ---- Without a network a task's game goes on when another cannot start ----
network(false)
back() wait("Card/Reset") wait(0.5)
tap("Card/Reset")
wait("现在连不上网络，请检查网络后再试。")
tap("Panel/Cancel")
wait(is_open, 20)
network(true)

-- ---- "?" in a task's game leaves no trace in free play ----
tap("Top/Row/Teach")
wait(6)
back() wait("Card/Leave") wait(0.5)
tap("Card/Leave")
wait(is_open, 20)
leave()
back()
wait_gone("GameTaskListNode")
wait(1)
choose_game("找不同")
tap("GameReadyNode/Play")
wait(is_open, 20)
leave()
expect_visible("Sheet/Levels")
expect(not visible("GameTaskListNode"))

-- ---- Who leaves before the server answers stays where he is ----
trouble("Late", "REQUEST_START_GAME_C2S", 1)
tap("GameReadyNode/Play")
wait(0.2)
back()
wait(6)
expect(not visible("SingleGame1"))
enter_level(1, 1)
wait(is_open)
end_play(3, false)
wait("LibertyPnl") wait(2)
trouble("Late", "REQUEST_START_GAME_C2S", 1)
tap("LibertyPnl/Next")
wait(0.2)
tap("LibertyPnl/Back")
wait("MainPage", 10) wait(6)
expect(not visible("SingleGame1"))

-- ---- A tap just when the five seconds end still leads to the next level ----
go_home {}
enter_level(1, 1)
wait(is_open)
end_play(3, false)
local before = sent("REQUEST_START_GAME_C2S")
wait(function() return sent("REQUEST_START_GAME_C2S") > before end, 7)
tap("LibertyPnl/Next")
wait_gone("LibertyPnl", 10)
wait(is_open, 10)
expect(playing().level, 2)

-- ---- What was won without a network shows, and the golden button leads on from there ----
network(false)
end_play(2, false)
wait("LibertyPnl") wait(2)
back() wait(1)
tap("LibertyPnl/Next")
wait_gone("LibertyPnl", 10) wait(is_open, 10)
end_play(1, false)
wait("LibertyPnl") wait(2)
tap("LibertyPnl/Back")
wait("GameReadyNode/Play", 10) wait_gone("LoadingPage", 10) wait(1)
local function shown() return find("Levels/Progress").text .. " " .. find("Chosen/Number").text end
picture("won-offline.png")
expect(shown(), "3/20 4")
network(true)
back() wait_still()
choose_game("找不同") wait(1)
expect(shown(), "3/20 4")
expect(sent("SYNC_OFFLINE_FREE_GAME_STATUS_C2S"), 1) -- The server hears of it.
tap("GameReadyNode/Play")
wait(is_open, 20)
expect(playing().level, 4)
