go_home()
for _, reason in ipairs { "攻击辱骂", "色情低俗", "诈骗", "都不是" } do
    open_node("ReportWindow", true)
    wait(reason) wait_still()
    if reason == "都不是" then picture("ReportWindow.png") end
    tap(reason)
    wait("已提交，审核中", 1)
    wait_gone("ReportWindow")
    wait(3)
end
open_node("ReportWindow", true) wait_still()
back()
wait_gone("ReportWindow")
