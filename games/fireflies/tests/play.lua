-- A child watches, taps in the same order, and gets as many stars as it was attentive.
for _, case in ipairs {
    { mistakes = 0, stars = 3 },
    { mistakes = 2, stars = 2 },
    { mistakes = 3, stars = 1 },
} do
    start { screen = "Fireflies/Fireflies", seed = 7 }
    for round = 1, 3 do
        wait("看一看")
        local glowed = watch("Firefly", function(firefly) return firefly.glow.opacity > 0.5 end)
        expect(#glowed, round + 1)
        if round == 1 then
            for _ = 1, case.mistakes do tap(glowed[2]) end
        end
        for _, firefly in ipairs(glowed) do tap(firefly) end
    end
    wait("Result")
    wait(2)
    expect(count("Full"), case.stars)
end
