-- Tables that came by download. What cannot be played must not end at a child: it gets the app's own ones.
local function publish_rounds(id, row)
    local rows = {}
    for round = 1, 20 do rows[round] = ('{"RoundId": %d, %s}'):format(round, row) end
    publish(("game/singlegame/singlegame%d/config/game%d_1passconfig"):format(id, id), "[" .. table.concat(rows, ",") .. "]")
end
publish_rounds(11, '"SideLength": 2, "StartingNumber": 5, "Eequidiffer": 1') -- good, with names of its own
publish_rounds(20, '"RingCount": 99')                                          -- No tower has so many:
publish("game/singlegame/singlegame31/config/game31cardgroupconfig", "[]")     -- and nothing can be dealt.
go_home()

enter_level(11, 1)
expect(visible("5"))
enter_level(20, 1)
expect(count("Game20Ring"), 2)
enter_level(31, 1)
wait(function() return count("Game31Card") == 4 end)
