-- After three days the way to the plan shows the parents once how the abilities have grown.
go_home { device = "anna" }
give { days = 3 }
for _, should in ipairs { true, false } do
    start { page = "LoginPage", device = "anna" }
    wait("TrainPanl/View")
    wait(1)
    if should then
        start { page = "LoginPage", device = "anna" } -- Nobody looked; it is still due.
        wait("TrainPanl/View")
        wait(1)
    end
    tap("Today/Panel/Start")
    if should then
        wait("能力成长")
        wait("40%")
        trouble("LostAnswer", "REQUEST_USER_TRAINING_ABILITY_CHART_C2S", 1)
        tap("思维力")
        tap("记忆力")
        wait(4)
        expect(count("LeafMark") + count("Marks/Mark") >= 4)
        picture("lines.png")
        tap("ValueGuidanceNode/Go")
    end
    wait("GameTaskListNode")
    wait(1)
end
