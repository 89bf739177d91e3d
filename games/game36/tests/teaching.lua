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
