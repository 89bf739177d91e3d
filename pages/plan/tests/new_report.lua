-- A dot at the growth report tells that there is a new one, until it has been read.
go_home { device = "reader" }
ask("REPORT_USER_ACTION_C2S", '{"actions": [{"action": {"type": 26}, "finish": true}]}') -- The film was seen.
win_places(ask("REQUEST_TASK_LIST_C2S").tasks.items)
start { device = "reader" } -- Whoever comes is told.
wait("GameTaskListNode", 30) wait(12)
if visible("Road/Hand") then tap { 0, -700 } wait(0.5) end
expect_visible("Road/Report/Now/New")
picture("new_report.png")
tap("Road/Report")
wait("GrowthReportNode")
expect(not visible("Road/Report/Now/New"))
