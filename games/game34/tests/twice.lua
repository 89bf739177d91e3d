-- A wrong leaf that small fingers tap twice is one mistake.
go_home()
enter_level(34, 1)
wait("Learning/Start", 30)
wait(0.5) -- until it has popped up
tap("Learning/Start")
local leaf
wait(function()
    for _, one in ipairs(find_all("Game34Leaf")) do
        if one.Falling and not one.isAnswer and one.object.at.y < -500 then leaf = one end
    end
    return leaf
end, 60)
tap(leaf.body)
press(leaf.body)
lift()
expect(playing().wrong, 1)
wait(0.6) -- It is green again.
tap(leaf.body)
expect(playing().wrong, 2)
