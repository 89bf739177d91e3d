-- Who has won no level of a game hears what to do before a clock runs against it; who knows it plays at once.
local function meet(game, level) -- what stands above the board, and how the round begins
    enter_level(game, level)
    wait(0.5)
    return find("Game" .. game .. "Node")
end

go_home()
for game, level in pairs { [14] = 16, [17] = 16, [8] = 15 } do
    local node = meet(game, level)
    expect_visible("BriefTeach/Text")
    expect(node:TimeSpent(), 0)
    local said = false
    wait(function()
        for _, sound in ipairs(sounds()) do said = said or sound.kind == "Voice" end
        return playing().isOpen
    end, 12)
    expect(said)
    expect(not visible("BriefTeach/Text"))
    wait(1)
    expect(node:TimeSpent() > 0.5)
end

-- A finger on the board begins at once, one on the bar above it does not.
local node = meet(2, 16)
wait(0.7)
tap("Row/Sound")
wait(0.2)
expect(not playing().isOpen)
press { 0, 0 } lift()
wait(0.2)
expect(playing().isOpen)

-- From the first star on there is only the countdown.
end_play(1, false)
wait("LibertyPnl") wait(1)
meet(2, 16)
expect(not visible("BriefTeach/Text"))
expect(playing().isOpen)
