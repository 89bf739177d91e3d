-- So many cakes like the one that is shown rode into the ovens beside it.
local cake -- that was asked for last; when the cakes come out to be counted, they lie in its place
local function counted()
    if visible("Answer/Window/Cake") then cake = look("Answer/Window/Cake").sprite end
    local ovens, count = look("Answer/Window/Ovens").sprite, 0
    for _, belt in ipairs(find("Game18Node").Conveyors) do
        for _, one in ipairs(belt.cakeContainer:Children()) do
            local was_asked = look(one).sprite == cake and ovens:find(look(belt.oven).sprite, 1, true)
            count = count + (was_asked and 1 or 0)
        end
    end
    return count
end

local function numbers(are_right)
    return function()
        local count = counted()
        return those("Game18Opinion", function(number)
            return number.Clickable and (tonumber(look(number).text) == count) == are_right
        end)()
    end
end

play_game(18, "数蛋糕", {
    right = numbers(true),
    wrong = numbers(false),
    glance = function() -- so many things are counted at once
        local node = find("Game18Node")
        return node.Controller.kinds * #node.Conveyors
    end,
})
