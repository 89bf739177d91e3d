-- Things are tapped or dragged to their places and back, with fingers that slip, press twice, or come in twos.
go_home()
enter_level(10, 12) -- three shelves, seven things
local board = find("Game10Board")
expect(visible("Remember"), false) -- There is nothing to remember yet.
wait(2.2)
expect(visible("Remember"), false) -- nor has anybody done so at once
wait("Remember", 7)
tap("Remember")
wait(function() return playing().isOpen end, 3)

local function place(thing) return board.Controller.items[thing].place end
local function last() return board.Controller.waiting[#board.Controller.waiting] + 1 end
local function at(what) local is = place_of(what) return { is.x, is.y } end
local a, b = board.Controller.waiting[1] + 1, board.Controller.waiting[2] + 1

tap(board.items[a]) tap(board.places[1])
expect(place(a), 0)
expect(#board.Controller.waiting, 6)
wait(0.4)
tap(board.items[b]) tap(board.items[a]) -- There is no room for both: the first one goes back.
expect(place(a), -1)
expect(last(), a)
wait(0.4)
drag(board.items[b], board.places[9], 0.3)
expect(place(b), 8)
drag(board.items[b], board.places[5], 0.3)
expect(place(b), 4)
wait(0.4)

local from = at(board.items[a])
drag(board.items[a], { from[1], from[2] + 40 }, 0.1) -- It slips: a tap.
expect(board.PreviousClickedItem, a - 1)
drag(board.items[a], { from[1] - 100, from[2] + 40 }, 0.2) -- still over the tray, though a shelf is near
expect(place(a), -1)
expect(board.PreviousClickedItem, a - 1)
tap(board.places[1])
expect(place(a), 0)
wait(0.4)

press(board.items[a], 1) -- A second finger ends the drag.
move(board.places[3], 0.2, 1)
press(board.places[8], 2)
move(board.places[2], 0.2, 1)
lift(2) lift(1)
expect(place(a), -1)
wait(0.4)
press({ -520, 0 }, 1) -- One that rests beside the pieces is in nobody's way.
press(board.items[a], 2) lift(2)
press(board.places[1], 2) lift(2)
lift(1)
expect(place(a), 0)

for free = 2, 4 do -- any others
    tap(board.items[board.Controller.waiting[1] + 1]) tap(board.places[free])
    wait(0.4)
end
tap("Submit") tap("Submit")
expect(playing().wrong, 1)
