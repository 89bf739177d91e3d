-- Tables that came by download, as others write them: they are played as they are. What cannot be played must not end at
-- a child: it gets the app's own table, and the log names row and column.
local function publish_table(game, name, rows)
    publish(("game/singlegame/singlegame%d/config/game%d%s"):format(game, game, name), "[" .. table.concat(rows, ",") .. "]")
end
local function rows(first, cells, odd) -- 20 of them; the second one may be odd
    local all = {}
    for row = 1, 20 do all[row] = ('{"%s": %d, %s}'):format(first, row, row == 2 and odd or cells) end
    return all
end
local function logged(text)
    for _, line in ipairs(log()) do
        if line:find(text, 1, true) then return true end
    end
    return false
end

publish_table(11, "_1passconfig", rows("RoundId", '"SideLength": 2, "StartingNumber": 5, "Eequidiffer": 1'))
publish_table(17, "_1passconfig", rows("PassID", '"MeteoriteType": [1], "MeteoriteRefresh": "2", "Meteorite1Speed": "8, 9", "TargetNumber": 3'))
publish_table(27, "_1passconfig", rows("RoundId", '"RowCount": 2, "MoveTime": 90, "CorrectProbability": 0.4, "TargetNumber": 2'))
publish_table(31, "sizeconfig", rows("ID", '"CardCount": 7, "CardAreaRatio": 0.05'))
publish_table(31, "cardgroupconfig", { '{"ID": 1, "Color1": "red", "Color2": "6f5bcb", "Color3": "White"}' })
publish("commonresources/config/offlineaccess",
    '[{"Name": "SigninNode"}, {"Name": "LotteryNode", "OfflineAccess": "?"}, {"Name": "DressUpNode", "OfflineAccess": 1}]')
go_home {}
expect(RuntimeTool.GetOfflineNode("DressUpNode"), true) -- one odd cell costs no other
enter_level(11, 1)
expect(visible("5"))
enter_level(31, 1)
wait(function() return count("Game31Card") == 6 end)
for _, game in ipairs { 17, 27 } do enter_level(game, 1) end
expect(logged("cannot be used"), false)

publish_table(1, "_1passconfig", rows("RoundId", '"TargetNumber": 3, "ColorCount": 2, "TextureCount": 1, "ItemCount": 4',
    '"TargetNumber": "", "ColorCount": 2, "TextureCount": 1, "ItemCount": 4'))
publish_table(3, "scoretostar", { '{"Level": 1, "Star1Time": 60, "Star2Error": 1, "Star2Time": 90, "Star1Error": 4}' })
publish_table(20, "_1passconfig", rows("RoundId", '"RingCount": 99'))
publish_table(31, "cardgroupconfig", {})
publish("commonresources/config/trainingconfig", [==[[{"Id": 1, "MinAge": 7, "MaxAge": 10, "IconId": 10, "Title": "", "Desc": "",
    "Help": "", "AbilityGroup": "", "Color1": "FF0000", "Color2": "FF0000"}]]==])
go_home {}
for game, says in pairs {
    [1] = 'game1_1passconfig, row 2: TargetNumber wants a whole number, not ""',
    [3] = "game3_1config, row 2: game3ScoreToStar has no row 2",
    [20] = "game20_1passconfig, row 1: ringCount wants 2 to 8, not 99",
    [31] = "game31cardgroupconfig, row 1: there are no cards",
} do
    enter_level(game, 1)
    expect(logged(says), true)
end
enter_level(20, 1)
expect(count("Game20Ring"), 2)
go_home {}
open_node("MoreTrainNode")
expect(logged("MinAge and MaxAge leave out children of 3"), true)

-- A failed export leaves none of them.
for _, name in ipairs { "gametypeconfig", "gameconfig", "languageconfig" } do publish("commonresources/config/" .. name, "[]") end
go_home {}
choose_game("找不同")
