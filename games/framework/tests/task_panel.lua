-- The panel after a task's game: won or lost, how deep the child has come, and the way to the next game.
go_home()
local function open(stars, next_game)
    begin_play(1, 3, 2, next_game)
    wait(0.5)
    end_play(stars, false)
    wait("LibertyPnl")
    local usual = find("LibertyPnl") -- It stands there in the app.
    usual.isActive = false
    usual.LibertyPnl:Destroy()
    local panel = find("GameSettleNode").GameSettleNode:LoadPanelTemplate("TaskPnl").TaskPnl
    panel.settleNode = find("GameSettleNode").GameSettleNode
    panel:Init(stars > 0, 42)
    wait(1)
    return panel
end
local function leave()
    tap("Close")
    pcall(tap, "Close") -- Small fingers tap twice.
    wait_gone("GameSettleNode")
    wait(2)
end

for _, next_game in ipairs { 0, 8 } do
    local panel = open(3, next_game)
    expect_visible("Body/Right")
    expect(not visible("Won/Close"))
    panel:SetDeepBrokenDiamDataText(10)
    panel:CreateBotm(panel.line, { 2, 5, 4, 7, 6, 9 }, 10, 0)
    panel:DeepDataStandredSet(5, 10)
    wait(2.5)
    expect(visible("Won/Next"), next_game ~= 0)
    for name, text in pairs { Zero = "0", One = "2.5", Two = "5.0", Three = "7.5", Four = "10.0" } do
        expect(find("Numbers/" .. name).text, text)
    end
    expect(find("Usual/Line").at.y, 195)
    picture("won.png")
    panel:DeepDataStandredSet(0, 10)
    expect(not visible("Usual/Line"))
    leave()
end

open(0)
expect_visible("差一点点，再试一次吧！")
wait(3)
expect(not visible("Won/Close"))
picture("lost.png")
leave()
expect(sent("REPORT_GAME_DEPTH_DATA_C2S"), 3)

-- For work a key shows how a win looks; families read no such figure.
local figure = "超越95%同龄的小朋友"
for _, channel in ipairs { "own", "Test" } do
    go_home { channel = channel }
    open(0)
    key("X") wait(0.1)
    expect(visible(figure), channel == "Test")
end
