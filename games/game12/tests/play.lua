-- Children see the tick on those that they have just tapped.
local function is(was_tapped)
    return those("Game12Item", function(place)
        return place.pebble.isActive and place.isClick == was_tapped and not place.isMarked
    end)
end
play_game(12, "谁是新来的", { right = is(false), wrong = is(true) })
