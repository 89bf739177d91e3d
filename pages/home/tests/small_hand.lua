-- A small hand slips by 4 mm, trembles, presses twice and taps what still moves; the app does what it meant.
local slips = { { 0, 55 }, { 0, -55 }, { 55, 0 }, { -38, 38 } }

local function touch(what, way)
    local at = find(what):WorldAt()
    press { at.x, at.y }
    for _, part in ipairs { 0.4, 0.2, 0.8, 0.6, 1 } do -- there, a little back, and on
        move({ at.x + way[1] * part, at.y + way[2] * part }, 0.03)
    end
    lift()
end
local function twice(what)
    local at = find(what):WorldAt()
    for _ = 1, 2 do
        press { at.x, at.y }
        wait(0.08)
        lift()
        wait(0.08)
    end
end
local function fling()
    press { 300, -500 }
    move({ 300, 100 }, 0.1)
    lift()
    wait(0.1)
end

go_home {}
for _, way in ipairs(slips) do
    wait(2) -- The big button rests that long after each tap.
    touch("Today/Panel/Start", way)
    wait("GameTaskListNode")
    wait(1)
    touch("GameTaskListNode/Top/Back", way)
    wait_gone("GameTaskListNode")
end
wait(2)
twice("Today/Panel/Start")
wait("GameTaskListNode")
wait(1)
expect(not visible("GameReadyNode"))
back()
wait_gone("GameTaskListNode")
twice("Bar/Tabs/GameListPanl")
wait("GameListPanl/View")
wait(1)

-- The list
local function list_at() return find("GameListPanl/View/List").at.y end
local before = list_at()
fling()
expect(list_at() > before + 300)
press { 0, 0 } -- on a game, whichever flies by
lift()
local caught = list_at()
wait(1)
expect(list_at(), caught)
expect(not visible("GameReadyNode"))

-- Both games, with pieces that are hit beside their middle
for _, game in ipairs {
    { name = "找不同", board = "SingleGame1", play = function(way)
        for _, one in ipairs(find_all("Game1Item")) do
            if one.ItemType == "Answer" then return touch(one, way) end
        end
    end },
    { name = "连小灯", board = "SingleGame8", play = function(way)
        for _, pipe in ipairs(find("Game8Node").solution) do
            for i, tile in ipairs(pipe) do
                local at = find("Tiles/tile" .. tile + 1):WorldAt()
                at = { at.x + way[1] / 2, at.y + way[2] / 2 }
                if i == 1 then press(at) else move(at, 0.05) end
            end
            if #pipe > 0 then lift() end
        end
    end },
} do
    go_home {}
    choose_game(game.name)
    twice("GameReadyNode/Play")
    wait(game.board)
    wait_gone("LoadingPage")
    for turn = 1, 40 do
        wait(function()
            return visible("GameSettleNode") or find(game.board).Interactable ~= false
        end, 20)
        if visible("GameSettleNode") then break end
        game.play(slips[turn % #slips + 1])
        wait(1)
    end
    wait("LibertyPnl", 5)
    expect_visible("太棒了！") -- without a mistake
end
