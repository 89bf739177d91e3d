go_home()
choose_game("流动卡片")
tap("GameReadyNode/Teach")
wait("Game9Teaching/Step1") wait_gone("LoadingPage")
wait(1) picture("step1.png")
tap("Step1/Trigger")
wait("Step2") wait(1) picture("step2.png")
wait("Step3", 8) -- when the sentence is over
wait(1) picture("step3.png")
tap("Step3/Trigger")
wait("Step4") wait(1) picture("step4.png")
tap("Step4/Intro/Place/Card")

local function next_card(is_answer)
    local found
    wait(function()
        for _, card in ipairs(find_all("Game9Card")) do
            if card.isInUse and not card.isCaught and card.isAnswer == is_answer and math.abs(place_of(card).x) < 400 then
                found = card
            end
        end
        return found
    end, 20)
    return found
end
tap(next_card(false))
for _ = 1, 3 do
    expect(not visible("GameSettleNode"))
    wait(0.5)
    local card = next_card(true)
    tap(card)
    tap(card) -- counts once
end
picture("try.png")
wait("太棒了！", 5)
