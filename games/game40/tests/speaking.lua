-- What can go wrong when a child speaks

go_home()
start_game(40, 1, 1) -- Without a microphone nobody can play: it says so, and leads back.
wait("这个游戏要用麦克风和网络，现在还玩不了", 10)
wait_gone("SingleGame40", 10)

microphone("GameRight")
network(false)
start_game(40, 1, 1) -- nor without a network
wait("这个游戏要用麦克风和网络，现在还玩不了", 10)
wait_gone("SingleGame40", 10)
network(true)

microphone("GameRight")
enter_level(40, 1)
tap("Album/Cover")
wait("Row/Things", 5) wait(1)
local function open()
    for _, place in ipairs(find_all("Game40Item")) do
        if place.isTarget and place.isHere then tap(place) break end
    end
    wait(function() return find("Game40Panel").state == "Ready" end, 10)
end
local function speak(seconds) press("Sheet/Button") wait(seconds) lift() end

open()
allow(false)
speak(0.7) -- The phone asks whether it may listen; that records nothing.
wait("同意", 2) tap("同意")
wait("请在设置里打开麦克风权限", 3)
allow(true)
wait(3.5)
expect(find("Game40Panel").state, "Ready")
speak(0.1) -- Tapped, not held: that counts nothing, and is explained again.
expect(find("Game40Panel").state, "Sleeping")
wait(function() return find("Game40Panel").state == "Ready" end, 10)

hears("The service is tired.", "InternalError")
speak(0.7)
wait("网络不太好，请再试一次", 20)
expect(playing().wrong, 0)
wait(function() return find("Game40Panel").state == "Ready" end, 10)
wait(4)

hears("A banana tree")
speak(0.7)
wait_gone("Sheet/Button", 20)
wait(0.2)
picture("wrong.png")
expect(playing().wrong, 1)
wait(1)

open()
hears(find("Game40Panel").text.text .. ".")
speak(0.7)
wait("Things/RowItem/Tick", 20)
expect(playing().wrong, 1)

wait(3) -- the next picture
open()
press("Sheet/Button") wait(0.5)
expect(is_recording())
change_page("MainPage", false, false) -- Its finger is still down: nobody listens on.
wait("TrainPanl", 10)
expect(not is_recording())
lift()
