-- Where a downloaded table sets no limit to mistakes, only the time counts.
local rows = {}
for level = 1, 20 do
    rows[level] = ([[{"Level": %d, "Star1Score": 0, "Star2Score": 0, "Star3Score": 0, "Star1Time": 30, "Star2Error": -1,
        "Star2Time": 60, "Star1Error": -1}]]):format(level)
end
publish("game/singlegame/singlegame1/config/game1scoretostar", "[" .. table.concat(rows, ",") .. "]")
go_home()
enter_level(1, 1)
for time, stars in pairs { [30] = 3, [60] = 2, [61] = 1 } do expect(find("Game1Node"):GetStarCount(time, 0, 99), stars) end

-- In games whose stars are for less than their time, who takes just as long as that has missed one.
for _, id in ipairs { 5, 15, 36, 37, 38 } do
    enter_level(id, 1)
    local game, limit = find("Game" .. id .. "Node"), 1
    while game:GetStarCount(limit, 0, 99) == 3 do limit = limit + 1 end
    expect(game:GetStarCount(limit - 0.1, 0, 99), 3)
end
