-- Every screen opens while the answers to its questions get lost. Ten seconds later it says, word by word, what it says
-- otherwise. ./test --long loses each question alone, too.
local children = 0
local function new_child()
    children = children + 1
    go_home { device = "child " .. children, seed = 5 }
    give { coins = 2000, lucky_coins = 100, items = { 100013, 100014 }, days = 4 }
    ask("REQUEST_USER_SIGNIN_C2S")
    ask("REPORT_USER_ACTION_C2S", '{"actions": [{"action": {"type": 25}, "finish": true}]}') -- It has seen the draws.
    win_places(ask("REQUEST_TRAINING_CAMP_TASK_LIST_C2S", '{"trainingCampEnum": 1}').taskItem, 5)
    wait(1)
end
local function node(name) return function() open_node(name) end end
local function tab(name) return function() tap("Tabs/" .. name) end end
local screens = {
    GameListPanl = tab "GameListPanl", TestPanel = tab "TestPanel", MyPanl = tab "MyPanl",
    MainPage = function() change_page("MainPage", false, false) end,
    GameReadyNode = function() choose_game("找不同") end,
}
for _, name in ipairs { "BoxHistoryNode", "BoxNode", "DeepEvaluationNode", "DressUpNode", "FeedBackNode", "GameMoreListNode",
    "GameTaskListNode", "HeadExchangeNode", "MoreTrainNode", "ParentsControlNode", "ParentsVideoNode", "PersonalDataNode",
    "RestRootNode", "SigninNode", "TaskPreferenceNode", "TrainingRemaindNode", "ValueGuidanceNode" } do
    screens[name] = node(name)
end
function screens.BoxTasks() open_node("BoxNode") wait(2) tap("Panel/Open") end
function screens.Replies() open_node("FeedBackNode") wait(1) tap("看回复") end

-- What is read ten seconds after it was opened, and what was asked for it. Of `lost`, the first two tries get lost.
local function read(name, lost)
    new_child()
    local before, asked = #requests(), {}
    for _, id in ipairs(lost) do trouble("LostRequest", id, 2) end
    screens[name]()
    wait(10)
    trouble()
    for i, request in ipairs(requests()) do
        local id = request:match "REQUEST_[%w_]+_C2S"
        if i > before and id and not asked[id] then
            asked[id] = true
            asked[#asked + 1] = id
        end
    end
    return look("Canvas").text, asked
end
for name in pairs(screens) do
    local should, asked = read(name, {})
    local losses = { asked }
    for _, id in ipairs(os.getenv("LONG") and asked or {}) do losses[#losses + 1] = { id } end
    for _, lost in ipairs(losses) do
        local words = read(name, lost)
        if words ~= should then
            error(("%s without %s:\n%s\ninstead of\n%s"):format(name, table.concat(lost, " "), words, should))
        end
    end
end
