-- The tutorial of game 34, to the stars
go_home()
choose_game("诗词落叶")
tap("GameReadyNode/Teach")
wait("Game34Teaching/Step1") wait_gone("LoadingPage")
wait("Step1/Hand", 8)
picture("hear.png")
tap("Again")
wait("Step3/Hand", 60)
tap("Start")
wait("Step4/Hand2", 10)
picture("leaves.png")
for _, leaf in ipairs(find_all("Game34Leaf")) do tap(leaf.body) end
wait("太棒了！", 8)
