-- With a downloaded table that gives each question a single try, a round also ends with an answer that doesn't count.
local rows = {}
for round = 1, 20 do
    rows[round] = ([[{"RoundId": %d, "ItemTypeCount": 1, "ItemCounts": "2", "MoveTime": 6, "MinGenTime": 1.8, "MaxGenTime": 2.4,
        "QuestionCount": 1, "Question1Num": 1, "Question2Num": 0, "OpinionCount": 3, "AnswerStepRatio": 0.2, "Rewrite": 0}]]):format(round)
end
publish("game/singlegame/singlegame18/config/game18_1passconfig", "[" .. table.concat(rows, ",") .. "]")
go_home()
enter_level(18, 1)
wait(function() return playing().isOpen end, 40)
back()
wait("GameMenuNode/Card/GoOn") wait(0.5)
tap("GameMenuNode/Card/GoOn")
wait_gone("GameMenuNode")
for _, number in ipairs(find_all("Game18Opinion")) do
    if not number.IsAnswer then
        tap(number)
        break
    end
end
wait(function() return playing().round == 2 end, 10)
expect(playing().wrong, 0)
