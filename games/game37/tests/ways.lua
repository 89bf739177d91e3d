-- A way can be drawn from cell to cell, and taken back.
go_home()
tilt { 0, 0, -1 }
enter_level(37, 1)
local garden = find("Game37MapManager")
local function lines(cell) -- up, right, down, left
    local all = ""
    for i, line in ipairs(garden.AllItems[cell + 1].lines) do all = all .. (line.isActive and i or "") end
    return all
end
wait("Map/Ball", 5)
local start
for i, item in ipairs(garden.AllItems) do
    if item.select.isActive then start = i - 1 end
end
local side, step
for i, by in ipairs { -garden.columns, 1, garden.columns, -1 } do
    local beside = garden.AllItems[start + by + 1]
    if beside and not beside.isShow then side, step = i, by end
end
garden:SetLine(start + step)
wait(0.6)
expect(lines(start), tostring(side))
expect(lines(start + step), tostring((side + 1) % 4 + 1))
expect(garden.AllItems[start + step + 1].select.isActive)
garden:RemoveAfterTarget(start)
expect(lines(start) .. lines(start + step), "")
expect(garden.AllItems[start + step + 1].select.isActive, false)
expect(garden.AllItems[start + 1].select.isActive)
