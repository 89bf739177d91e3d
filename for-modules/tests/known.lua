-- Who replaces a method reads there what was tapped, asked or carried, by the app's own names.
publish("commonresources/hotfix", signed [[
local function tell(what, ...) Preferences.SetText("Told " .. what, table.concat({ ... }, " ")) end
local Levels, Wardrobe, SignIn = class("GameLVListNodeHotFix"), class("DressUpNodeHotFix"), class("SigninNodeHotFix")
local Task, Gate, Game = class("BoxTaskItemHotFix"), class("ParentsVerifyNodeHotFix"), class("TaskGameItemHotFix")
local Picker, Question, Drops = class("NewGameLvItemHotFix"), class("EvaQuestionHotFix"), class("Game6NodeHotFix")
local Cakes, Pieces, Cards = class("Game18NodeHotFix"), class("Game5BoardHotFix"), class("Game13ItemHotFix")
function Levels:StartLevel(level) tell("levels", self.instance.gameId, level) end
function Wardrobe:ChackItemChooseSendMsg(index) tell("wardrobe", self.instance.allItems[index + 1].headSkuId) end
function SignIn:SigninSuccess() tell("sign-in", self.instance.enableSignDay) self.instance:SigninSuccess() end
function Task:GetGift(tapped) tell("task", self.instance.TaskId) end
function Gate:SkipNode() tell("gate", self.instance.verifyType) self.instance:SkipNode() end
function Game:Play() tell("game", self.instance.taskItem.gameId) end
function Picker:Click() tell("picker", self.instance.lvindex) end
function Question:AnswerClick(option)
    tell("question", self.instance.entity.questionType, tostring(self.instance.answers[option + 1].isRight))
    self.instance:AnswerClick(option)
end
function Drops:OnTapped(item)
    self.instance:OnTapped(item)
    tell("drops", #self.instance.currentSelectItems)
end
function Cakes:OnClick(opinion) tell("cakes", self.instance.asked) end
function Pieces:OnUp(touch)
    tell("piece", self.instance:CurSelectItem().number)
    self.instance:OnUp(touch)
end
local Forget = class("ForgetPasswordNodeHotFix")
function Forget:SendVerCodeClick() tell("code", "asked") end
function Cards:Click() tell("card", self.instance.ColorIndex) return self.instance:Click() end
]])
local function told(what)
    wait(function() return Preferences.Has("Told " .. what) end, 5)
    return Preferences.GetText("Told " .. what)
end

go_home { device = "anna" }
give { items = { 100013 } }
open_levels(1) wait("Levels/Level") wait_still()
tap("Levels/Level")
expect(told("levels"), "1 1")
back() wait_gone("GameLVListNode")

choose_game("找不同") wait_still()
tap("NewGameLvItem")
expect(told("picker"), "1")
back() wait_still()

ParentsVerifyNode.Open("callbackVerify", nil) wait_still()
turn_ring()
expect(told("gate"), "callbackVerify")
wait_gone("ParentsVerifyNode") wait_still()

open_node("ForgetPasswordNode") wait_still()
tap(find("ForgetPasswordNode").form.phone.btnGetVerCode) -- The button belongs to a part of the screen.
expect(told("code"), "asked")
find("ForgetPasswordNode"):Close(false) wait_gone("ForgetPasswordNode") wait_still()

open_node("DressUpNode") wait_still()
tap("Things/100013")
expect(told("wardrobe"), "100013")
back() wait_gone("DressUpNode")

open_node("SigninNode") wait_still()
tap("SigninNode/Sign")
expect(told("sign-in"), "1")
find("SigninNode"):Close(false) wait_gone("SigninNode")
open_node("BoxNode") wait(2)
find("BoxNode"):Send() wait(1)
find("BoxTaskItem"):GetGift(find("BoxNode").object)
expect(tonumber(told("task")) > 1000)
find("BoxNode"):Close(false) wait_gone("BoxNode") wait_still()

tap("训练") wait_still()
tap("Today/Panel/Start") wait("GameTaskListNode") wait_still()
for _, one in ipairs(find_all("TaskGameItem")) do if visible(one) then one:Play() end end
expect(tonumber(told("game")) > 0)
find("GameTaskListNode"):Close(false) wait_gone("GameTaskListNode") wait_still()

open_node("DeepEvaluationNode") wait_still()
tap("Base/Go") wait_still() tap("Menu/Go") wait("1/16") wait_still()
for _, one in ipairs(find_all("EvaQuestionAnswer")) do if visible(one) then tap(one) break end end
expect(told("question"):match("^%d0 %a+$"))

local function play(game)
    start_game(game, 1, 1)
    wait(function() return playing() and playing().isOpen end, 20) wait_still()
end
play(6)
for _, drop in ipairs(find_all("Game6Item")) do
    if drop.num > 0 and not drop.isDisable then tap(drop) break end
end
expect(told("drops"), "1")
play(13)
find("Game13Item"):Click()
expect(tonumber(told("card")) >= 0)
play(5)
drag("Tray/Slot", { 0, 300 }, 0.5)
expect(told("piece"), "0")
play(18)
wait("Game18Opinion", 60) wait_still()
tap("Game18Opinion")
expect(tonumber(told("cakes")) >= 0)
