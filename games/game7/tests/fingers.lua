-- Numerals are tapped or dragged in, and dragged or tapped out again; fingers slip.
go_home()
enter_level(7, 7)
wait(2)
local panel = find("Game7GamePnl")
local board, gap, given = panel.Controller, nil, nil
for i, numeral in ipairs(board.inputNum) do
    if numeral == 0 then gap = gap or i else given = given or i end
end
local cell = panel.items[gap]
local function there() return panel.Controller.inputNum[gap] end
local function numeral(number) return panel.numsTf:Children()[number] end
local right = board.answerNum[gap]
local wrong = right % 4 + 1

drag(numeral(right), cell, 0.3)
expect(there(), right)
drag(cell, { 0, -800 }, 0.3)
expect(there(), 0)

tap(numeral(right)) -- Nothing is chosen: it shows where it can go.
expect(there(), 0)
local at = place(cell)
drag(cell, { at.x + 20, at.y }, 0.1)
expect(panel.CurrentItem, gap - 1)
at = place(numeral(right))
drag(numeral(right), { at.x + 20, at.y + 20 }, 0.1)
expect(there(), right)

tap(cell)
tap(numeral(wrong)) -- in place of the other
expect(there(), wrong)
if visible("Wrong") then
    tap("Wrong")
    expect(there(), 0)
end

drag(numeral(right), panel.items[given], 0.3)
expect(panel.Controller.inputNum[given], board.inputNum[given])

-- An earlier mistake is in the way of a right numeral: it is the one to be mended, and chosen for that.
local other
for i, number in ipairs(panel.Controller.inputNum) do
    local is_free = number == 0 and i ~= gap and board.answerNum[i] ~= right
    if is_free and panel.Controller:IsBeside(gap - 1, i - 1) then other = i end
end
drag(numeral(board.answerNum[other]), cell, 0.3)
wait(3)
drag(numeral(board.answerNum[other]), panel.items[other], 0.3)
expect(panel.CurrentItem, gap - 1)
tap(numeral(right))
expect(there(), right)
