-- What is reported arrives, and only then is it said so.
local function reports()
    local list = ask("REQUEST_FEEDBACK_LIST_C2S", '{"page": 1, "pageCount": 10}').feedbackList
    return list and #list or 0, list and list[1]
end

go_home()
for number, reason in ipairs { "攻击辱骂", "色情低俗", "诈骗", "都不是" } do
    open_node("ReportWindow", true)
    wait(reason) wait_still()
    if number == 4 then
        picture("ReportWindow.png")
        trouble("LostRequest", "REPORT_FEEDBACK_C2S")
        tap(reason)
        wait("网络有点慢，请再点一次。", 4) wait(3)
        expect_visible("ReportWindow")
        trouble()
    end
    tap(reason)
    wait("谢谢，已经收到。", 3)
    wait_gone("ReportWindow")
    local count, last = reports()
    expect(count, number)
    expect(last.content, "内容举报：" .. reason)
    expect(last.feedbackType, "BUG_FEED_BACK")
    wait(3)
end
open_node("ReportWindow", true) wait_still()
back()
wait_gone("ReportWindow")
