-- Behind the open menu time goes on, but nobody can be blamed for what is missed there, and nothing is won by itself.
go_home()
for _, case in ipairs { { 14, 8 }, { 14, 16 }, { 17, 7 }, { 17, 16 }, { 19, 8 }, { 30, 20 } } do
    enter_level(case[1], case[2])
    wait(function() return playing().isOpen end, 20)
    tap("Top/Menu")
    wait("GameMenuNode/Card/GoOn") wait(0.5)
    local before = playing()
    wait(39)
    expect(not visible("GameSettleNode"))
    tap("GameMenuNode/Card/GoOn")
    wait_gone("GameMenuNode")
    local after = playing()
    expect(after.wrong, before.wrong)
    expect(after.score <= before.score + 2) -- A car drives on meanwhile.
end

-- The last pellet goes to a fish that wants none, and the menu opens before it gets there: the next round comes.
enter_level(4, 15)
local sea = find("Game4Sea")
local function fish(appetite)
    for _, one in ipairs(find_all("Game4Fish")) do
        if one.appetite == appetite then return one end
    end
end
while sea.Controller.pellets > 1 do
    wait(function() return sea.isFeedable end)
    tap(fish("Hungry"))
    wait(0.1)
end
wait(function() return sea.isFeedable end)
tap(fish("Full"))
back()
wait("GameMenuNode/Card/GoOn") wait(0.5)
tap("GameMenuNode/Card/GoOn")
wait(function() return playing().round == 2 end, 10)
expect(playing().wrong, 0)

-- Who was sent to the wrong cabin before the menu opened is told afterwards, and counts.
enter_level(28, 5)
for turn = 0, 2 do
    wait(function() return playing().isOpen end, 30) wait(0.6)
    local wheel = find("Game28FerrisWheel")
    local rides_in
    for cabin, card in ipairs(wheel.Controller.cards) do
        if card.textureIndex == wheel.Controller.pictures[(turn + 1) % 3 + 1] then rides_in = cabin end
    end
    drag(wheel.CenterItem, wheel.OtherItems[rides_in], 0.4) -- the next one's place
    wait(0.5)
end
back()
wait("GameMenuNode/Card/GoOn") wait(0.5)
tap("GameMenuNode/Card/GoOn")
wait(function() return playing().wrong == 3 end, 10)
