-- A module calls by further names what the screens do, and goes on after nonsense.
publish("commonresources/hotfix", signed [[
local steps = {}
function steps.evaluation()
    local panel = NodeManager.GetNode("DeepEvaluationNode").EvalPanel
    local asked = panel.evaluation.lists[1]
    DeepEvaluationManager.AnswerQuestion(asked.id, asked.answers[1])
end
function steps.menu() NodeManager.GetNode("DeepEvaluationNode").EvalPanel:Close2Menu() end
function steps.guidance()
    local node = NodeManager.GetNode("ValueGuidanceNode")
    node:ChooseLOGIC(true)
    local chat = { ability = "ABILITY_LOGIC", value = { 10, 20, 30, 40 } }
    node:RequestUserTraninChartS2C { requestUserTrainingAbilityChart = { chat = chat } }
end
function steps.course() NodeManager.GetNode("ParentsVideoNode"):OpenVideoPlayer(2) end
function steps.help() HelperQuestionPanel.ShowPanel("1", "账号") end
function steps.login()
    NodeManager.GetNode("LoginNode"):WechatLogin('{"openid": "carl", "nickname": "Carl"}')
end
local ThirdPartySdkManagerHotFix = class("ThirdPartySdkManagerHotFix")
function ThirdPartySdkManagerHotFix.CopyToClipboard(step) steps[step]() end
]])
go_home {}
give { days = 3 }
local function at(node, step, seen)
    if count(node) == 0 then open_node(node) wait(node) wait_still() end
    ThirdPartySdkManager.CopyToClipboard(step)
    wait(seen)
end
local function close(node) find(node):Close(false) wait_gone(node) wait_still() end

open_node("DeepEvaluationNode") wait_still()
tap("Base/Go") wait_still() tap("Menu/Go") wait("1/16") wait_still()
at("DeepEvaluationNode", "evaluation", "2/16")
at("DeepEvaluationNode", "menu", "Base/Go")
close("DeepEvaluationNode")
at("ValueGuidanceNode", "guidance", "30%") close("ValueGuidanceNode")
at("HelperCenterNode", "help", "不注册也能玩吗？") close("HelperCenterNode")

-- What there is not: a course, a picture, an ability, an action, a kind of clothes
local function nonsense(node, call)
    open_node(node) wait(0.5)
    pcall(call, find(node)[node])
    wait(0.5)
    expect(has_quit(), false)
    find(node):Close(false)
    wait_gone(node)
end
nonsense("ParentsVideoNode", function(node) node:ChangeId(99) end)
nonsense("FeedBackNode", function(node) node.suggestContentPanl:DeletePicture(0) end)
nonsense("ValueGuidanceNode", function(node) node:BrokenLineData {} node:Choose(0) end)
nonsense("ParentsControlNode", function(node) node:Report("key", 0, true) end)
nonsense("GrowthReportNode", function(node) node:OnFeedBack(-1) end)
nonsense("HelperCenterNode", function() NewGuideManager.Report() end)
nonsense("DressUpNode", function(node) node:SendMessageReserUserInfo(-1, -1) end)

at("ParentsVideoNode", "course", "Player") close("ParentsVideoNode")
at("LoginNode", "login", "LoginNode") wait_gone("LoginNode", 10)
expect(ask("REQUEST_USER_INFO_C2S").simpleInfo.nickName, "Carl")

-- Routines of its own in a tutorial wait, and end with their step.
go_home {}
choose_game("找不同")
tap("GameReadyNode/Teach")
wait("Game1Teaching/Step1")
wait_gone("LoadingPage")
local step, told = find("Game1Teaching").BaseTeaching:CurrentStep(), ""
local function tell(word) return function() told = told .. word end end
step:StartRoutine(tell("a"))
step:StartRoutine(coroutine.wrap(function() tell("b")() coroutine.yield(0.3) tell("c")() coroutine.yield(0.8) tell("d")() end))
step:StartRoutine(find("Game1Teaching").BaseTeaching:ExecuteEnumerator(0.8, tell("e"), false))
expect(told, "ab")
wait(0.5)
step:Next()
wait(1)
expect(told, "abc")
