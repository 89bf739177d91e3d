-- A late answer never shows where something else was asked.
local function open_camp(name)
    tap("Camps/Panel/" .. name)
    wait("GameMoreListNode")
end
local function camp_games()
    local names = {}
    for _, game in ipairs(find_all("MoreListGame")) do names[#names + 1] = game.MoreListGame.gameName[1].text end
    return table.concat(names, " ")
end

-- The result of a game is answered when the next one shows its own, of which the server has not heard yet.
go_home()
start_game(1, 3, 1)
wait("SingleGame1", 5) wait_gone("LoadingPage")
trouble("LostAnswer", "REPORT_GAME_SETTLE_C2S")
end_play(3, false)
wait("LibertyPnl", 5)
trouble("LostAnswer", "REQUEST_START_GAME_C2S")
wait(2) -- The stars land first.
tap("LibertyPnl/Next")
wait_gone("LibertyPnl", 8) wait("SingleGame1", 8) wait_gone("LoadingPage")
wait(1)
end_play(1, false)
wait("LibertyPnl", 5)
trouble()
trouble("LostAnswer", "REQUEST_START_GAME_C2S")
local before = sent("REPORT_GAME_SETTLE_C2S")
wait(function() return sent("REPORT_GAME_SETTLE_C2S") > before end, 10) -- the first one, once more
wait(1)
expect(count("Stars/First") + count("Stars/Second") + count("Stars/Third"), 1)
expect(not visible("LibertyPnl/Gold"))
trouble()

-- Another camp
change_page("MainPage", false, false) wait("MainPage") wait_gone("LoadingPage") wait_still()
tap("Switch/Camps") wait(0.5)
trouble("Late", "REQUEST_TRAINING_CAMP_TASK_LIST_C2S", 2)
open_camp("Thinking")
wait(1.5)
back() wait_gone("GameMoreListNode") wait(0.3)
open_camp("Memory")
wait_gone("GameMoreListNode/Loading") wait(1)
local games = camp_games()
wait(5)
expect(camp_games(), games)
back() wait_gone("GameMoreListNode")

-- Another day of the plan
give { days = 2 }
tap("Switch/Today") wait(1)
tap("Today/Panel/Start") wait("Closed/Box") wait_still()
tap("Closed/Box") wait(2) tap("GameTaskListNode/Prize") wait_gone("GameTaskListNode/Prize") wait_still()
if visible("Road/Hand") then tap({ 0, -700 }) wait(0.5) end
local function shown() return find("GameTaskListNode").GameTaskListNode.seletDay end
expect(shown(), 3)
trouble("Late", "REQUEST_TASK_LIST_C2S", 2)
tap("第1天") wait(1.5)
tap("第3天") wait(1)
wait(5)
expect(shown(), 3)
back() wait_gone("GameTaskListNode")

-- Another assessment
tap("测评") wait("推荐") wait(0.5)
trouble("Late", "REQUEST_SURVEY_DETAIL_C2S", 2)
tap("注意力小测评") wait(1.5)
tap("情绪小天气") wait("TestDetailNode")
local function title() return find("TestDetailNode").TestDetailNode.testName.text end
local chosen = title()
wait(5)
expect(title(), chosen)
back() wait_gone("TestDetailNode")

-- The last report of an evaluation, when the next one has begun
ask("REQUEST_USER_SURVEY_REPORT_C2S", '{"reportType": "SURVEY_REPORT_3_6", "score": "80", "questionResult": "1"}')
open_node("DeepEvaluationNode") wait_still()
trouble("Late", "REQUEST_USER_SURVEY_REPORT_C2S", 2)
tap("历史报告") wait_still()
tap("Reports/Paper/Base") wait(1.5)
tap("Reports/Paper/Close") wait_still()
tap("Advanced/Go") wait_still()
tap("Menu/Go") wait("1/16")
wait(5)
expect_visible("1/16")
