-- What the parents want of the training: its kind, and a reminder. Both are there again after a new start.
go_home { device = "lea" }
open_node("TaskPreferenceNode")
wait("专注与观察")
tap("记忆与思维")
tap("提交")
wait("AlertTip")
tap("确定")
wait_gone("TaskPreferenceNode")

open_node("TrainingRemaindNode")
wait_still()
tap("On/Switch")
for _, day in ipairs { 1, 3, 4, 6, 7 } do tap("Options/" .. day) end -- It begins with every day.
drag({ -160, -300 }, { -160, -190 }, 0.5) -- an hour later
wait(1)
tap("保存")
wait("训练提醒已开启。")
wait_gone("TrainingRemaindNode")

start { page = "LoginPage", device = "lea" }
wait("TrainPanl/View")
wait(2)
open_node("TaskPreferenceNode")
wait("记忆与思维")
expect(find("Options/Three").Toggle.isSet)
back()
wait_gone("TaskPreferenceNode")
open_node("TrainingRemaindNode")
wait(1)
expect_visible("Options/5/On")
expect(not visible("Options/4/On"))
expect(ask("REQUEST_TRAINING_REMINDER_C2S").time, "20:00")
tap("On/Switch") -- Without it no day is kept.
tap("保存")
wait("训练提醒已关闭。")
wait_gone("TrainingRemaindNode")
expect(#(ask("REQUEST_TRAINING_REMINDER_C2S").days or {}), 0)

for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    go_home { size = size }
    for _, node in ipairs { "TaskPreferenceNode", "TrainingRemaindNode" } do
        open_node(node)
        wait(1) wait_still()
        picture(node .. "-" .. shape .. ".png")
        back()
        wait_gone(node)
    end
    network(false) -- says so, and does not open
    open_node("TaskPreferenceNode")
    wait(0.5)
    expect(not visible("TaskPreferenceNode"))
    network(true)
end
