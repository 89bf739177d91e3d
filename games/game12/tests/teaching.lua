-- The tutorials of game 12, to the stars
local function those_that(is_new)
    return answers(those("Game12Item", function(place)
        return place.pebble.isActive and place.isClick ~= is_new
    end))
end
local function find_new()
    wait(function() return not visible("Trigger") and #those_that(true) > 0 end, 10)
    wait(1)
    tap(those_that(true)[1])
end

go_home()
choose_game("谁是新来的")
tap("GameReadyNode/Teach")
wait("Game12Teaching/Step1") wait_gone("LoadingPage")
wait("Step2", 8) wait(0.6)
tap("Step2/Trigger") -- does not wait for the end of the sentence
wait("Step2/Hand", 0.5)
picture("hand.png")
find_new()
wait("Step3", 5)
find_new()
wait("Step4", 5)
wait_gone("Trigger", 5) wait(0.5)
expect(#those_that(false), 2) -- the two that were tapped
tap(those_that(false)[1])
wait(0.2)
picture("choice.png")
find_new()
wait("太棒了！", 5)
wait(2)
tap("LibertyPnl/Next")
wait("GameListPanl", 8)

start_game(12, 2, 1)
wait("SingleGame12/Beach") wait_gone("LoadingPage")
wait(3)
tap("Row/Teach")
wait("Game12Teaching_1/Step1", 8) wait_gone("LoadingPage")
for wave = 1, 3 do
    wait("Step" .. wave, 5)
    wait(1)
    expect(#those_that(false), 2 * wave - 2)
    expect(#those_that(true), 3)
    find_new()
    find_new()
    picture("wave" .. wave .. ".png")
end
wait("太棒了！", 5)
