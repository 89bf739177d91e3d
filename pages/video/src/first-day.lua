-- The film with which a child's first day begins, upright: 亮亮 shows on a drawn phone what it will do next.
--     ./run drive pages/video/src/first-day.lua
dofile("pages/video/src/phone.lua")

go_home { device = "road", size = { 360, 640 } }
tap("Today/Panel/Start")
wait("GameTaskListNode") wait_still()
tap({ 0, -700 }) wait_gone("Road/Hand")
tap({ -290, 320 })
wait("VideoPlayUPNode") wait(1) back()
wait_gone("VideoPlayUPNode") wait(2)
if visible("Road/Hand") then tap({ 0, -700 }) wait_gone("Road/Hand") end
wait(1)
shoot("road", 1)

play(1)
shoot("find", 7, 1.8, function() tap(those("Game1Item", function(tile) return tile.ItemType == "Answer" end)()[1]) end)

local star, gift = "Common/OtherSprite/star-full", "UIResources/Node/GameTaskListNode/Sprite/DefaultLoad/day-gift"
local function shown(shot) return phone(nil, 0, shot, 250, 1.5) end

film { name = "movie1", isUpright = true, music = "content/music/bgm_kid.ogg", words = "at=0,-370 size=1000,90", drawings = "build/movie/shots", ground = [[
    Meadow      size=1440,2400    Picture sprite=Common/Background/day-meadow]],
    hero = "    Liangliang  at=0,-650 size=400,467 use=Controls/Liangliang\n      + Liangliang patience=0",
    { line = "Day1", before = 1, after = 1, each = plays, shown("road") },
    { line = "Day2", after = 3, each = plays, shown("find") },
    { line = "Day3", after = 1.2, mood = "Glad", picture_at("有星星", star, -290, 220, 300), picture_at("星星", star, 0, 330, 380), picture_at("星", star, 290, 220, 300) },
    { line = "Day4", after = 1.2, mood = "Glad", each = plays, shown("road"), picture_at("礼物", gift, 0, 250, 420) },
    { line = "Day5", after = 1.5, mood = "Glad", each = plays, shown("road") },
}
