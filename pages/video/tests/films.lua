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
expect(not visible("Player/Pause"))
tap { 0, 0 }
wait(0.2)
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
wait(function() return film:Position() > 15 end, 4)
wait("看完啦！", 8)
picture("end.png")
tap { 0, 0 }
wait_gone("VideoPlayUPNode")
wait("Video/Done", 3)

-- What there is to do: a wide film from the home page
back()
wait_gone("GameTaskListNode") wait(1)
local function open_film()
    for _ = 1, 10 do
        if pcall(tap, "More/Film") then break end
        drag({ 0, -300 }, { 0, 100 }, 0.3) wait_still()
    end
    wait("VideoPlayNode")
    film = find("VideoPlayNode").videoPlayer
end
open_film()
wait(function() return film:Position() > 6 end, 10)
tap { 0, 0 }
wait(0.5)
picture("turned.png")
focus(false) wait(2) focus(true)
expect(film:Position() < 8)
film:SetPosition(film:Length() - 2)
wait("Player/Replay", 5)
tap("Player/Replay")
wait(function() return film:Position() > 0.5 and film:Position() < 3 end, 3)
back()
wait_gone("VideoPlayNode")
wait(0.5)
expect(#sounds(), 1) -- home's music, alone

-- Who watched a small picture of it goes on where that was, and back with the last frame.
open_film()
local left
find("VideoPlayNode").VideoPlayNode:FullScreen(300, function(frame) left = frame end)
wait(function() return film:Position() > 21 end, 3)
tap("Top/Reduce")
wait_gone("VideoPlayNode")
expect(left > 300 and left < 400)

-- It does not come: nobody looks at turning lights for long.
go_home { device = "far" }
wait(1)
offer("tivora_app/movie/movie.mp4", "no film")
open_film()
wait("现在连不上网络，请检查网络后再试。", 12)
wait_gone("VideoPlayNode")
