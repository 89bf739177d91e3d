-- A module draws a figure of its own, and lets the child add stars and wipe lines away.
go_home {}
enter_level(23, 1)
wait("Game23Node") wait(3)
local board = find("Checker").Game23Board
local editor = find("Checker").Game23Editor
editor:GenCheckerGrid(4)
for _, dot in ipairs { "1-0", "1-1", "1-3", "0-0" } do editor:AddPoint(dot) end
editor:AddLine("1-0", "1-1")
editor:AddLine("1-1", "1-3")
editor:AddLine("1-0", "0-0")
expect(#editor:GenPointDic(), 2)
expect(editor:GetDifferentDirCnt("1-1"), 2)
board.isInput = true

local function at(dot) return place_of(editor:GetCheckerGrid(dot)) end
local function middle() return place_of(editor:GetLine("1-0", "0-0")) end
board.CurOptionMod = "ADDPOINT"
drag(middle(), at("2-0"), 0.3)
wait(0.3)
expect(table.concat(editor:GetLineSegment("2-0"), " "), "1-0 0-0")
drag(place_of(editor:GetLine("1-0", "2-0")), { 0, 700 }, 0.3) -- no dot is there
wait(0.3)
expect(#board.points, 5)
picture("editor.png")

board.CurOptionMod = "REMOVELINE"
tap(place_of(editor:GetLine("0-0", "2-0")))
wait(0.3)
expect(editor:GetCheckerPoint("0-0"), nil)
expect(#board.lines, 3)
