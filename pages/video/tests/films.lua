-- The first day begins with a film: the child pauses it, goes on, sees its end, and a tap leads back to the road.
go_home()
tap("Today/Panel/Start")
wait("GameTaskListNode") wait_still()
if visible("Road/Hand") then tap({ 0, -700 }) wait_gone("Road/Hand") end
tap("Road/Video")
wait("VideoPlayUPNode")
local film = find("VideoPlayUPNode").videoPlayer
wait(function() return film:IsPlaying() and film:Position() > 1 end, 10)
picture("playing.png")
tap("Player/Pause")
local at = film:Position()
wait(1)
expect(film:Position(), at)
expect_visible("Player/Play")
tap("Player/Play")
wait(3.5) -- The bars are gone, and come back at a tap.
expect(not visible("Player/Pause"))
picture("alone.png")
tap { 0, 0 }
wait("Player/Pause")
wait(0.5)
drag("Seek/Track/Knob", { 440, -780 }, 0.5)
wait(function() return film:Position() > 18 end, 2)
wait("看完啦！", 8)
picture("end.png")
tap { 0, 0 }
wait_gone("VideoPlayUPNode")
wait("Video/Done", 3)

-- What the training is: a wide film from the home page
back()
wait_gone("GameTaskListNode") wait(1)
for _ = 1, 10 do
    if pcall(tap, "More/Film") then break end
    drag({ 0, -300 }, { 0, 100 }, 0.3) wait_still()
end
wait("VideoPlayNode")
film = find("VideoPlayNode").videoPlayer
wait(function() return film:Position() > 6 end, 10)
tap { 0, 0 }
wait(0.5)
picture("turned.png")
wait("Player/Replay", 15)
tap("Player/Replay")
wait(function() return film:Position() > 0.5 and film:Position() < 3 end, 3)
back()
wait_gone("VideoPlayNode")
