-- What C++ may leave out of a call, a module may leave out, too: the same happens.
go_home()
local page = PageManager.Instance().currentPage
local function made()
    local element = Object.New("Made", page.object)
    element.size, element.at = { 100, 60 }, { 40, 20 }
    return element
end
local function place(element)
    local at, size = place_of(element), element.size
    return ("%g,%g %gx%g"):format(at.x, at.y, size.x, size.y)
end
for _, set in ipairs { "SetPivot", "SetAnchorMin", "SetAnchorMax" } do
    local short, long = made(), made()
    RectTransformExtension[set](short, 0, 0)
    RectTransformExtension[set](long, 0, 0, true)
    expect(place(short), place(long))
    expect(place_of(short).x, place_of(made()).x) -- It stays where it is.
end

local clock, causes = made():Add("EngineTimer"), {}
clock:SetTo(10)
clock:TimeChanged(function(_, cause) causes[#causes + 1] = cause end)
clock:SetTime(3)
clock:SetTime(4, 1) -- Modify
expect(causes[1], causes[2])

local button = made()
button:Add("Picture")
UiEventListener.Get(button, "GameRight")
UiEventListener.Get(button):onClick(function() end) -- It still sounds as before.
tap(button)
wait(function() for _, one in ipairs(sounds()) do if one.clip == "GameRight" then return true end end end, 1)
button:Destroy()

TipManager.OpenTip("ChooseTip", "？", 0, nil, nil, nil, "不要") -- A nil in between stands for what C++ has there.
wait("不要") expect_visible("确定")
back() wait_gone("ChooseTip")

-- Pictures and sounds that no name finds are handed on: downloaded, made, or read from a file.
offer("icon.png", project_file("web/page/icon.png"))
local seen
MiscUtils.DownloadImage(page, NetWorkConfigUtils.FileUrl("icon.png"), function(picture) seen = picture end)
wait(function() return seen end, 5)
local shown = made()
shown:Add("Picture"):SetSprite(seen)
shown.Picture:TakeOwnSize()
expect(shown.size.x > 100)
local sound = made():Add("Sound")
sound:Play(AudioUtils.ToAudioClip(AudioManager.Instance():ReadyForMusicInBackround("GameRight")))
expect(sound:Length() > 0)

-- A screen that subscribes anew hears each change once.
local user, heard = UserInfoModel.Instance(), {}
local function visit(name, ...)
    DelegateManager.AddDelegate(user, "usergoldChange", function(gold) heard[#heard + 1] = name .. gold end, ...)
end
local function change(gold)
    heard = {}
    user:RefreshGoldNum(gold)
    return table.concat(heard, " ")
end
visit("a") visit("b") visit("c")
expect(change(70), "c70")
visit("d", false)
expect(change(71), "c71 d71")
local function last(gold) heard[#heard + 1] = "last" end
DelegateManager.AddDelegate(user, "usergoldChange", last)
expect(change(72), "c72 d72 last")
DelegateManager.RemoveDelegate(user, "usergoldChange", last)
expect(change(73), "c73 d73")

-- What is for parents stands behind their gate.
local passed = 0
ParentsVerifyNode.Open("callbackVerify", function() passed = passed + 1 end)
wait("ParentsVerifyNode") wait_still()
expect(passed, 0)
turn_ring()
wait_gone("ParentsVerifyNode")
expect(passed, 1)

-- Further names
local games = SingleGameManager.Instance()
games:entryType("MoreTrain")
games:taskGames { { gameId = 7, recordId = 70 } }
expect(games:entryType() .. games:taskGames()[1].gameId .. games:gameMode(), "MoreTrain7GAME_MODE_FREE")
ShareManager.shareComponent("Riddles")
local touched = made()
EventReceivable.RegisterOnClick(touched, function() end)
EventReceivable.RegisterOnDrag(touched, function() end)
for is, should in pairs {
    [MiscUtils.NumToReading(15)] = "十五",
    [MiscUtils.NumToString(35000)] = "4万+",
    [ShareManager.shareComponent()] = "Riddles",
    [EventReceivable.EventReceivedTypes(touched)] = 129,
    [#ColorLibrary.GetColors()] = 7,
    [MiscUtils.GetEnumCount("GameMode")] = 5,
    [MiscUtils.GetEnumCount { Red = 0, Green = 1 }] = 2,
    [MiscUtils.GetKeyFromIndex({ Id = 7 }, 0)] = "Id",
    [tostring(HUAWEI.Tool.IsPhoneModel("no such phone"))] = "false",
    [#find("TrainPanl").TrainPanl.GameIds] = 6,
} do
    expect(is, should)
end
expect(NativePermissionTool.RequestPermission({}, "", ""), false)

-- Other arguments than a method takes: another form of it serves, also where a module replaces it.
publish("commonresources/hotfix", signed [[
local Game11MapManagerHotFix = class("Game11MapManagerHotFix")
function Game11MapManagerHotFix:Refresh(size, first, step) self.instance:Refresh(size, first + 40, step) end
]])
go_home {}
enter_level(11, 1)
local map = find("Game11MapManager")
local function lowest()
    local least = 99
    for i = 1, #map.rules.numbers do least = math.min(least, map.rules.numbers[i]) end
    return least
end
expect(lowest(), 41)
map:Refresh(1, 7, 1)
expect(lowest(), 47)
map:Refresh() -- as the round wants it
expect(lowest(), 41)
expect(not pcall(map.Refresh, map, 1, "seven", 1) and lowest(), 41) -- Nonsense is none of them.
