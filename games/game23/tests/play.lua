-- The next star that can go to its place; where all stand in each other's way, one goes aside.
local function way_home()
    local game = find("Game23Node")
    local stars, model = game.rules.steps[#game.rules.steps].stars, game.rules.model.stars
    local function dot(place) return place_of(game.checker.cells[place + 1]) end
    local taken, aside, lost = {}, nil, nil
    for _, place in ipairs(stars) do taken[place] = true end
    for place = 0, #game.checker.cells - 1 do
        if not taken[place] then aside = place end
    end
    for star, place in ipairs(stars) do
        if place ~= model[star] then
            if not taken[model[star]] then return { { dot(place), dot(model[star]) } } end
            lost = place
        end
    end
    return lost and { { dot(lost), dot(aside) } }
end

local function onto_another()
    local points = find("Game23Node").checker.points
    return { { place_of(points[1]), place_of(points[2]) } }
end

play_game(23, "照样连线", {
    right = way_home,
    wrong = onto_another,
    looks = function() return #find("Game23Node").rules.model.stars end,
    counts = 3, -- the lines at a star
})
