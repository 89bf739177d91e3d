-- The letter opens by itself; the hand comes after 3.3 s and not earlier, and a tap ends it.
start { screen = "UIResources/Node/LetterPanl/Prefab/LetterPanl" }
wait(0.5) picture("letter-1.png")
wait(2.1) picture("letter-2.png")
wait(0.6)
expect(not visible("Poke"))
wait(0.3)
expect_visible("Poke")
picture("letter-3.png")
tap("Poke")
wait_gone("LetterPanl")
