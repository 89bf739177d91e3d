-- With the sound switched off the list is shown, also to who asks for it again.
go_home()
AudioManager.Instance():SetSoundMute(true)
enter_level(38, 4)
wait("ShopList/Panel", 8)
wait(0.5) picture("list.png")
local rules = find("Game38Node").rules
expect(#find_all("Line"), #rules.list)
wait_gone("ShopList", 8)
expect(playing().isOpen)
tap("Ask")
wait("ShopList/Panel", 1)
wait_gone("ShopList", 8)
for _, good in ipairs(rules.list) do
    for _ = 1, rules.wanted[good + 1] do tap(find("Game38Board").items[good + 1]) wait(0.2) end
end
tap("Done")
wait(function() return playing().right == #rules.list end, 8)
