-- Chooses a cell that is empty or has the wrong numeral, if none is chosen, and gives the numerals that are right there,
-- or wrong.
local function numerals(is_right)
    local panel = find("Game7GamePnl")
    local board = panel.Controller
    for i = 1, #board.answerNum do
        if panel.CurrentItem >= 0 then break end
        if board.inputNum[i] ~= board.answerNum[i] then
            tap(panel.items[i])
            wait(0.3)
        end
    end
    local all = {}
    if panel.CurrentItem < 0 then return all end -- The finger met another place.
    for number = 1, board.palaceNum do
        if (number == board.answerNum[panel.CurrentItem + 1]) == is_right then
            all[#all + 1] = panel.numsTf:Children()[number]
        end
    end
    return all
end

play_game(7, "小小数独", {
    right = function() return numerals(true) end,
    wrong = function() return numerals(false) end,
    counts = function() return find("Game7GamePnl").Controller.palaceNum end, -- which of them are there already
})
