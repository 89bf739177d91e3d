-- Copies of this process go on from the same moment, each with its own chance, and tell what went wrong.
start { template = "Board size=300,300 Picture" }
local function draw(i)
    seed(i)
    wait(i / 10)
    return math.random(1000000) .. " " .. string.format("%.1f", now())
end
local begin, first, second = now(), all_at_once(12, draw), all_at_once(12, draw)
for i = 1, 12 do
    expect(first[i], second[i])
    expect(first[i] ~= first[i % 12 + 1])
end
expect(now(), begin)
local is_done, message = pcall(all_at_once, 3, function(i) return i == 2 and error("no") or "yes" end)
expect(not is_done and message:find("no", 1, true))

-- Each copy has a server of its own, too: none meets what another one changes there.
go_home {}
local function coins() return ask("REQUEST_USER_INFO_C2S").otherInfo.gold end
local before = coins()
local earned = all_at_once(4, function(i)
    give_on_server(i)
    wait(1)
    return tostring(coins() - before)
end)
for i = 1, 4 do expect(earned[i], tostring(i)) end
expect(coins(), before)
