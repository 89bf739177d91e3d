for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    go_home { size = size }
    open_node("ScienceBgNode")
    wait("ScienceBgNode")
    wait_still()
    picture("ScienceBgNode-" .. shape .. ".png")
end
local function here() -- the number of the wide dot
    for number = 0, 4 do
        if find("Dots/" .. number).size.x > 40 then return number end
    end
end
expect(here(), 0)
for number = 1, 4 do
    drag({ 400, 0 }, { -400, 0 }, 0.2)
    wait(1)
    expect(here(), number)
end
back()
wait_gone("ScienceBgNode")
