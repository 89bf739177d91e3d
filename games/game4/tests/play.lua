local function fishes(appetites) -- that can be shot at now
    return function()
        return find("Game4Sea").isFeedable and those("Game4Fish", function(fish) return appetites[fish.appetite] end)() or {}
    end
end

play_game(4, "喂小鱼", {
    right = fishes { Hungry = true },
    wrong = fishes { Full = true, Guest = true },
    looks = 2, -- While the shell recharges there is time to find the next one.
})
