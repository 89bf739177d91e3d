-- What the app is: three pages with a button that comes last, and one that leads on by itself
go_home()
change_page("QuestionsIntroPage", false, false)
for _, panel in ipairs { "Age", "App", "Team" } do
    wait(panel .. "/Next")
    wait(3.9)
    picture(panel .. ".png")
    tap(panel .. "/Next")
    wait_gone(panel .. "/Next")
end
wait("Carry/There", 8)
picture("carry.png")
wait("TrainPanl", 5)
