-- Whatever breaks on the way, and whenever: once the network is there again, a tap leads on to the login.
publish("uiresources/node/new", string.rep("#", 100000))
local troubles = { "LostRequest", "LostAnswer", "CutAnswer", "Garbage", "Refused" }
for seed = 1, 20 do
    math.randomseed(seed)
    if math.random(4) == 1 then release("9.0.0") else release() end
    if math.random(3) == 1 then trouble(troubles[math.random(#troubles)], nil, 1) end
    start { network = math.random(3) > 1 }
    wait("Consent")
    tap("Consent/Sure")
    for _ = 1, math.random(0, 4) do
        wait(math.random() ^ 3 * 2)
        network(math.random(2) == 1)
    end
    network(true)
    trouble()
    local ends = now() + 200
    while not visible("LoginPage") do
        expect(now() < ends, true)
        for _, button in ipairs { "ChooseTip/Panel/Sure", "AlertTip/Panel/Sure", "UpdateVersionTipNode/Later" } do
            if visible(button) then tap(button) break end
        end
        wait(0.5)
    end
end
release()
