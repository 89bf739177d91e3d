-- What a child gets for its answers: the sentence until it knows, a sign on the piece, and the next board after that.
go_home {}
local function tile(kind)
    for _, one in ipairs(find_all("Game1Item")) do
        if one.ItemType == kind then return one end
    end
end
local function hears(clip)
    for _, sound in ipairs(sounds()) do
        if sound.clip == clip then return sound.kind end
    end
end
local function play(level)
    start_game(1, level, 1)
    wait("SingleGame1", 10) wait_gone("LoadingPage")
end

play(9)
wait(function() return hears("briefTeach_1") == "Voice" end, 2) -- so the music steps back
tap(tile("NonAnswer"))
wait("WrongEffect", 0.1)
expect(not hears("briefTeach_1"))
expect(not visible("MissedEffect"))
wait("MissedEffect", 1) -- over the one that it was, which stays until this is over
local answer = find("MissedEffect")
picture("missed.png")
expect(find("Game1Node").Interactable, false)
wait_gone("MissedEffect", 1.5)
wait(function() return find("Game1Node").Interactable end, 0.5)

-- Who answers at once is not told what to do any more.
play(1)
tap(tile("Answer"))
wait("RightEffect", 0.1)
wait(2)
expect(not hears("briefTeach_1"))
