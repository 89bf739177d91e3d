-- A child that can't read is told what to do wherever it must decide: once, again when no finger came for long, then
-- no more; and never while something else is said.
local function is_heard(line)
    for _, one in ipairs(sounds()) do if one.clip == line then return true end end
    return false
end
local function hears(line, most)
    wait(function() return is_heard(line) end, most or 8)
    wait(function() return not is_heard(line) end, 8)
end

start { device = "ears", isNew = true }
wait("Consent")
hears("80000800SignIphone", 12)
tap("Consent/Sure")
wait("Guest")
hears("80000800SignIphone")

go_home { device = "ben" }
hears("HomeBegin")
local silent = now()
hears("HomeBegin", 20)
expect(now() - silent > 12)
for _ = 1, 40 do
    wait(0.5)
    expect(not is_heard("HomeBegin"))
end

tap("Bar/Tabs/GameListPanl")
hears("GameListHello")
tap("Bar/Tabs/TrainPanl") wait(0.5)
tap("Ways/SignIn")
hears("SignNow")
tap("SigninNode/Sign")
wait("签到成功") wait_still()
tap("Finish/Card/Take") wait_still()
back() wait_gone("SigninNode") wait_gone("SimpleTip")

tap("Today/Panel/Start")
wait("GameTaskListNode")
hears("TaskFilm")
back() wait_gone("GameTaskListNode")

open_node("DressUpNode") wait_still()
hears("DressUpAsk")
back() wait_gone("DressUpNode")

give { lucky_coins = 20 }
open_node("BoxNode") wait(1)
tap("BoxNode/One")
hears("DrawOnce")
tap("取消")
tap("BoxNode/Five")
hears("DrawFiveTimes")
tap("取消")
back() wait_gone("BoxNode")

enter_level(1, 1)
wait(function() return playing().isOpen end, 20)
tap("Top/Menu")
wait("GameMenuNode")
hears("GameGoOn")

go_home { device = "dora" }
open_node("DeepEvaluationNode") wait_still()
hears("EvaBegin")
tap("Base/Go")
hears("EvaBegin")
tap("Menu/Go") wait("1/16") wait(1)
back()
hears("EvaLeave", 20)

go_home { device = "emil" }
tap("Switch/Abilities") wait(0.8)
tap("Abilities/Panel/Thinking")
hears("AbilityBegin")
back() wait_gone("MoreTrainNode")
tap("Switch/Today") wait(0.8)
network(false)
tap("Today/Panel/Start")
hears("NoNetwork", 30)
