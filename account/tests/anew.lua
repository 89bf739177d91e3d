-- The server that an app brings finds its data damaged: it begins anew, and the stars come back from the device.
go_home { device = "anna" }
ask("SYNC_OFFLINE_FREE_GAME_STATUS_C2S", '{"datas": [{"gameId": 1, "threeStarLevels": [1, 2]}]}')
start { device = "anna" } wait("TrainPanl", 15) wait(1) -- It hears of them.
for _, file in ipairs { "server.db", "server.db-wal" } do offer("../server/" .. file, string.rep("x", 20000)) end
rest() -- starts the server again
expect(ask("REQUEST_FREE_GAME_STATUS_C2S").datas, nil) -- It knows nobody.
start { device = "anna" } wait("TrainPanl", 15) wait(1)
local stars = ask("REQUEST_FREE_GAME_STATUS_C2S").datas
expect(#stars, 1)
expect(#stars[1].threeStarLevels, 2)
