-- Every tutorial comes to its end for a child that does nothing but what the hand shows, and for one that first taps
-- and wipes anywhere, whatever is said.
local tutorial
local function is_over() return visible("GameSettleNode") or not visible(tutorial) end

local function hand_now()
    local shown
    for _, name in ipairs { "Finger", "Hand", "Next", "Picture" } do
        for _, one in ipairs(find_all(name)) do
            local is_read, sprite = pcall(function() return tostring(one.Picture.sprite) end)
            if is_read and sprite:find("OtherSprite/hand%-") and visible(one) then shown = one end
        end
    end
    return shown
end

local function tip_of(hand)
    local middle, wide, high = place_of(hand), hand.size.x, hand.size.y
    if wide < 50 then wide, high = 160, 271 end -- as large as what it lies in
    local angle = math.rad(hand.angles.z + hand:Parent().angles.z)
    local x, y = -0.2 * wide, 0.45 * high
    return { x = middle.x + x * math.cos(angle) - y * math.sin(angle),
        y = middle.y + x * math.sin(angle) + y * math.cos(angle) }
end

-- The way that the hand went, or the only place that it showed
local function way_of(hand)
    local at = tip_of(hand)
    local way, since, ends = { at }, now(), now() + 12
    while now() < ends do
        wait(1 / 30)
        if not pcall(visible, hand) or not visible(hand) then break end
        local last = at
        at = tip_of(hand)
        local function far(from) return math.sqrt((at.x - from.x) ^ 2 + (at.y - from.y) ^ 2) end
        if far(last) > 150 then -- It begins anew.
            if #way > 2 then break end
            way = { at }
        end
        if far(last) > 1 then since = now() end
        if far(way[#way]) > 40 then way[#way + 1] = at end
        if now() - since > (#way > 2 and 0.7 or 1.5) then break end
    end
    return #way > 2 and way or { way[1] }
end

local function follow_hand()
    local ends, was_way = now() + 150, false
    while not is_over() do
        if now() > ends then error("it does not end") end
        local hand = hand_now()
        local way = hand and way_of(hand)
        if way and was_way and pcall(visible, hand) and visible(hand) then way = { tip_of(hand) } end -- It follows what moves.
        if way and not is_over() then
            was_way = #way > 1
            press(way[1]) wait(0.1)
            for i = 2, #way do move(way[i], 0.1) end
            lift()
        end
        wait(0.4)
    end
end

local function anywhere() return { math.random(-480, 480), math.random(-850, 740) } end -- but for the menu
local function tap_anywhere(seconds)
    local ends = now() + seconds
    while now() < ends and not is_over() do
        press(anywhere()) wait(0.05)
        if math.random(3) == 1 then move(anywhere(), 0.2) end
        lift()
        wait(math.random() * 0.6)
    end
end

local games = {}
go_home()
network(false)
for id = 1, 99 do
    if SingleGameManager.HasTeaching(id) then games[#games + 1] = id end
end
all_at_once(#games * 2, function(i)
    local id, is_eager = games[(i + 1) // 2], i % 2 == 0
    local manager = SingleGameManager.Instance()
    manager.isTeaching, manager.isOpenTeachingFromGameReady = true, true
    start_game(id, 1, 1)
    tutorial = "Game" .. id .. "Teaching"
    wait(tutorial, 10)
    if id == 37 then tilt { 0.5, 0, -0.9 } end -- Its hand holds the phone.
    math.randomseed(i)
    local is_done, fault = pcall(function()
        if is_eager then tap_anywhere(5 + i % 10) end
        follow_hand()
    end)
    if not is_done then error(("the tutorial of game %d%s: %s"):format(id, is_eager and ", tapped anywhere" or "", fault)) end
    return ""
end)
