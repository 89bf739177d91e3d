-- A module reads, reckons and listens: what C++ has in several forms, or in the user's own record, it calls by one name.
publish("commonresources/hotfix", signed [[
local MainPageHotFix = class("MainPageHotFix")
function MainPageHotFix:Open()
    self.instance:Open()
    local page, user = PageManager.Instance().currentPage, UserInfoModel.Instance()
    local cards = { 3, 9, 4, 9 }
    local sum
    MessageDispatcher.AddListener2(page.object, "Sum", function(a, b) sum = a + b end)
    MessageDispatcher.Broadcast("Sum", 3, 4)
    MessageDispatcher.RemoveListener2(page.object, "Sum")
    MessageDispatcher.Broadcast("Sum", 30, 40)
    local bytes = ProtobufByteBuffer.Allocate(4)
    ProtobufByteBuffer.WriteInt(bytes, 258)
    MessageProcessor.SendHttpMessage({ protoId = "REQUEST_USER_REPORT_C2S", requestUserReport = { days = 1 } })
    DataManager.LoadTrainJson()
    local note = Object.New("Told", page.object)
    note:Add("Label"):SetText(table.concat({
        page.object.name,
        user:NickName(),
        Enumerable.Most(cards, function(one, best) return one > best end),
        table.concat(Enumerable.Except(cards, 9), ","),
        sum,
        ProtobufByteBuffer.ReadShort(bytes),
        MiscUtils.GetDateTimeByTimeStamp(1772438400).month,
        MiscUtils.GetTimeStampByDateTime { year = 2026, month = 3, day = 2, hour = 16 },
        SingleGameManager.Instance():GetBriefTeachData() and "?" or "-",
        DataManager.GetGroupAbilityForAge(5) and "abilities" or "none",
        tostring(AudioManager.Instance():soundMute()),
    }, " "))
    page:RefreshMy()
    WaitForUtils.WaitForSecond(page, 0.5, function()
        page.panlParent:Child(page.myTab.object.name).MyPanl:TaskPreferencesBtnClick()
    end)
end

local Game32NodeHotFix = class("Game32NodeHotFix") -- finds each word by itself
function Game32NodeHotFix:ShowWord()
    self.instance:ShowWord()
    self.instance:DrawLine(self.instance.rules:PathOf(self.instance.rules.asked))
    self.instance:OnItemUp()
end

local Game1NodeHotFix = class("Game1NodeHotFix") -- has a round of its own
function Game1NodeHotFix:BuildBoard()
    GameRoundConfig.DecodeJsonData(self.instance, { itemCount = "16", colorCount = "4", textureCount = "4" }, 1)
    self.instance:BuildBoard()
end
]])
go_home { device = "anna" }
local name = ask("REQUEST_USER_INFO_C2S").simpleInfo.nickName
expect(find("Told").text, "MainPage " .. name .. " 9 3,4 7 0 3 1772438400 - abilities false")
expect(sent("REQUEST_USER_REPORT_C2S") >= 1)
wait("TaskPreferenceNode")
expect(find("MainPage").myTab.Toggle.isSet, true)

-- The rules of a game lie open, too.
start_game(7, 1, 1)
wait(function() return playing() and playing().isOpen end, 20)
local rules = find("Game7GamePnl").Controller
expect(rules:IsWon(), false)
expect(rules.inputNum[rules:Next() + 1], 0)
local game = find("Game7Node").object
local unborn = game:Copy(game:Parent()).Game7Node
expect(pcall(function() unborn:LoadRoundScene() end), false) -- It has no round yet.

start_game(32, 1, 1)
wait(function() return #find_all("Game32Node") > 0 and find("Game32Node").rules.asked > 1 end, 30)

start_game(1, 1, 1)
wait(function() return #find_all("Game1Item") > 0 end, 30)
expect(#find_all("Game1Item"), 16)
