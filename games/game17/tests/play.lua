local function is_here(item) return item.isFalling and item.object.scale.x > 0.5 end -- It has come.

local function is_free(item, others, wide, high) -- nobody before it
    for _, other in ipairs(others) do
        local at, near = place_of(item.rider), place_of(other.rider)
        if other ~= item and math.abs(at.x - near.x) < wide and math.abs(at.y - near.y) < high then return false end
    end
    return true
end

local function thorns()
    local items = find_all("Game17Item")
    for _, item in ipairs(items) do
        local is_thorn = #item.balloons:Children() == 0
        if is_thorn and is_here(item) and is_free(item, items, 330, 400) then return item.rider end
    end
end

local function balloons()
    local found, items = {}, find_all("Game17Item")
    for _, item in ipairs(items) do
        for _, balloon in ipairs(is_here(item) and is_free(item, items, 200, 260) and item.balloons:Children() or {}) do
            if balloon:Child("Whole").isActive then found[#found + 1] = balloon end
        end
    end
    return found
end

play_game(17, "气球送星星", { right = balloons, never = thorns })
