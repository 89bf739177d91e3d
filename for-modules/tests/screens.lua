-- Whoever opens a screen by its name alone finds one that works and can be left, or is told that it cannot be opened.
go_home()
give { days = 1 }
for _, name in ipairs { "GrowthReportNode", "BirthSelectNode", "GameMoreListNode", "RestRootNode" } do
    open_node(name, true)
    wait(name)
    wait_still()
    picture(name .. ".png")
    find(name):Close(false)
    wait_gone(name)
end
for _, name in ipairs { "TestNode", "TestDetailNode" } do
    open_node(name)
    wait("这里现在打不开。")
    expect(visible(name), false)
    wait_gone("这里现在打不开。", 10)
end

-- What a module wants to follow a screen comes beside what its opener wants.
choose_game("找不同") wait_still()
find("GameReadyNode").closeAction = function() end
back() wait_gone("GameReadyNode") wait_still()
choose_game("找不同") -- The list opens another one.
expect(has_quit(), false)
