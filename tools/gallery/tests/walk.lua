-- Fingers, the back key and calls at random. Whatever fails in the app fails here.
for _, screen in ipairs { "Gallery/Gallery", "Gallery/Widgets" } do
    start { screen = screen, seed = 5 }
    math.randomseed(5)
    local held = {}
    local function place() return { math.random(-540, 540), math.random(-960, 960) } end

    for _ = 1, os.getenv("LONG") and 10000 or 1000 do
        local finger, deed = math.random(3), math.random(10)
        if held[finger] and deed <= 5 then
            move(place(), math.random() / 5, finger)
        elseif held[finger] then
            lift(finger)
            held[finger] = false
        elseif deed <= 8 then
            press(place(), finger)
            held[finger] = deed <= 4
            if not held[finger] then lift(finger) end
        elseif deed == 9 then
            back()
        else
            focus(false)
            held = {}
            focus(true)
        end
        wait(math.random() / 4)
    end
end
