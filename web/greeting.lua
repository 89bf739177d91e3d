-- The picture that a page shows until the app can draw: ./run drive web/greeting.lua, then as WebP, 1080 wide
start { template = "Board size=1440,2400\n  Greeting use=Controls/Greeting" }
for _, name in ipairs { "Lights", "Words" } do find(name).isActive = false end
picture("greeting.png", "Board")
