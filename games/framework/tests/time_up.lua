-- In the last second, which is the child's, no answer is taken any more: it would be praised, and not counted.
local function end_time(node)
    press({ 0, -760 }) -- beside all
    lift()
    node:PassTime(node:TimeLeft())
    wait(0.1)
end

go_home()
enter_level(4, 15)
wait(function() return find("Game4Sea").isFeedable end)
end_time(find("Game4Node"))
for _, fish in ipairs(find_all("Game4Fish")) do
    if fish.appetite == "Hungry" then
        tap(fish)
        break
    end
end
wait(0.5)
expect(playing().right, 0)
wait("GameSettleNode")

enter_level(8, 15)
wait(function() return playing().isOpen end)
local node, tiles, pipes = find("Game8Node"), find("Game8Board").tiles, {}
for _, way in ipairs(node.solution) do
    if #way > 0 then pipes[#pipes + 1] = way end
end
for i, way in ipairs(pipes) do
    if i == #pipes then end_time(node) end
    press(tiles[way[1] + 1])
    for step = 2, #way do move(tiles[way[step] + 1], 0.02) end
    lift()
end
expect(playing().right, 0)
