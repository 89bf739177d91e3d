-- A child colours a picture to its end: it touches an area that is still pale, and sweeps over all of the paper. What
-- belongs to another area keeps its colour. Then it goes back, and finds the picture as it was left.
local function cells() return find("Canvas/View/Move/Cells").Game33MapManager end

local function pale()
    for number = 0, cells():Count() - 1 do
        if cells():IsShown(number) and cells():IsWaiting(number) then return number end
    end
end

local sweep = {}
for row = 0, 9 do
    local y = 620 - row * 98
    local first = row % 2 == 0 and -450 or 450
    sweep[#sweep + 1], sweep[#sweep + 2] = { first, y }, { -first, y }
end

local is_done = false
local function paint()
    if is_done then return end
    if not visible("Palette") then
        tap("Row/Select")
        wait(0.6)
    end
    local strokes = 0
    while pale() do
        tap(find_all("Paints/Paint")[strokes % 9 + 1])
        draw({ cells():PlaceOf(pale()), table.unpack(sweep) }, 6000)
        strokes = strokes + 1
        expect(strokes < 12)
    end
    is_done = true
    wait(1)
    back()
    wait(0.6)
    tap("Row/Right") wait(0.5)
    tap("Row/Left") wait(0.5)
    tap("Row/Select") wait(0.6)
    expect(pale(), nil)
    tap("Palette/Tools/Undo")
    expect(pale(), nil) -- Nothing is left of the way to there.
    back()
    wait(0.6)
end

play_game(33, "格子涂色", { right = paint })
