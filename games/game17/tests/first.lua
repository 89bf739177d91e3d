-- Who does not know the game hears what to do before the first star comes, or touches the sky.
for _, touches in ipairs { false, true } do
    go_home { device = touches and "quick" or "patient" }
    enter_level(17, 1)
    local game = find("Game17Node")
    local function has_come() return count("Game17Item") > 0 end
    wait(2)
    expect(game:IsSpeaking())
    expect(not has_come())
    if touches then
        press { 0, 0 } wait(0.1)
        lift() wait(0.2)
        expect(game:IsSpeaking())
    else
        wait(function() return not game:IsSpeaking() end)
        wait(0.2)
    end
    expect(has_come())
end
