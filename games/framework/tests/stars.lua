-- In games whose stars are for less than their time, who takes just as long as that has missed one.
go_home()
for _, id in ipairs { 5, 15, 36, 37, 38 } do
    enter_level(id, 1)
    local game, limit = find("Game" .. id .. "Node"), 1
    while game:GetStarCount(limit, 0, 99) == 3 do limit = limit + 1 end
    expect(game:GetStarCount(limit - 0.1, 0, 99), 3)
end
