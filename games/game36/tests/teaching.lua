-- The tutorial of game 36: "cat", with a slip on the way
go_home()
choose_game("拼写单词")
tap("GameReadyNode/Teach")
wait("Game36Teaching/Step1") wait_gone("LoadingPage")
wait("Finger", 8)
picture("step1.png")
local function bubble(letter)
    for _, item in ipairs(find("Game36MapManager").allItems) do
        if item.curChar == letter then return item end
    end
end
tap(bubble("c"))
wait("Step2", 1)
expect(not visible("Finger"))
tap(bubble("t"))
wait(0.9)
picture("wrong.png")
wait(1)
expect(not bubble("t").isAway)
tap(bubble("a")) tap(bubble("t"))
wait(1.8)
picture("won.png")
wait("太棒了！", 5)

-- Who spells on hears each letter out, and is asked only for one that is left.
local function hears(clip)
    for _, one in ipairs(sounds()) do if one.clip == clip then return true end end
end
for _, letters in ipairs { "ca", "cat" } do
    go_home { device = letters }
    choose_game("拼写单词")
    tap("GameReadyNode/Teach")
    wait("Game36Teaching/Step1") wait_gone("LoadingPage")
    wait(1)
    for letter in letters:gmatch(".") do tap(bubble(letter)) wait(0.3) end
    local last = "game36_" .. letters:sub(-1)
    expect(hears(last))
    wait(function() return not hears(last) end, 1)
    expect(not hears("Game36_2"))
    if letters == "ca" then
        wait(function() return hears("Game36_2") end, 1)
    else
        wait(function() return hears("Game36_2") or visible("太棒了！") end, 5)
        expect_visible("太棒了！")
    end
end
