local function answer(weak) -- what is asked now: the upper one, or the right one but where it is weak
    for _, one in ipairs(find_all("EvaQuestionAnswer")) do
        if visible(one) and (not weak or one.isRight ~= visible(weak)) then return tap(one) end
    end
end
local function answer_all(weak)
    for _ = 1, 16 do
        wait(0.6) wait_still()
        answer(weak)
        answer(weak) -- Small fingers tap twice.
    end
end
local function kinds() return count("EvaProgressItem") end
local function hears()
    for _, sound in ipairs(sounds()) do
        if sound.clip:find("eva_") then return true end
    end
    return false
end

go_home { apps = { "Wechat" }, sharePage = "https://share.invalid" }
open_node("ParentsControlNode") wait_still()
tap("Sound/Words/Switch") back() wait_gone("ParentsControlNode") -- No sounds; the questions are heard all the same.
open_node("DeepEvaluationNode") wait_still()

-- Nothing was evaluated yet; each help closes by the back key.
tap("历史报告") wait_still()
tap("Reports/Paper/Base")
wait("还没有测评报告") wait_gone("还没有测评报告", 5)
tap("Reports/Paper/Close") wait_still()
tap("More/What") wait("孩子听题、看图、选答案，看看六项能力现在的样子。")
back() wait_gone("What/Paper")

-- The back key leads out of the questions only after it has asked.
tap("Base/Go") wait_still()
back() wait_gone("Menu/Go")
tap("Base/Go") wait_still()
tap("Menu/Go") wait("1/16") wait_still()
expect(kinds(), 6)
expect(hears())
wait(function() return not hears() end, 15)
wait(hears, 12) -- Who waits hears it again.
back() wait("现在离开，结果不会留下。要离开吗？") wait_still()
tap("取消") wait_still()
expect_visible("1/16")

-- The answer to the result gets lost: it is sent again, and counts once.
trouble("LostAnswer", "REQUEST_USER_SURVEY_REPORT_C2S", 1)
answer_all()
wait("测评报告", 8) wait_still()
expect(find("History/Note").isActive) -- There is but one score.

-- Shared as a card, whose picture takes long to be stored
tap("分享") wait(0.1) back() wait(1)
expect(count("ShareNode"), 0)
trouble("Late", "upload", 1)
tap("分享") wait("ShareNode") wait_still()
tap("Sheet/Wechat") wait("分享失败", 4) wait_gone("分享失败", 5)
tap("Sheet/Wechat") wait_gone("ShareNode", 3)
expect(phone()[#phone()]:match("ShareUrl%(0, https://share.invalid/h5/%?p=kp&u=https://[^,]+%.jpg, ") ~= nil)
back() wait_gone("DeepEvaluationNode")

-- Each kind once a day
open_node("DeepEvaluationNode") wait(1) wait_still()
tap("Base/Go") wait("今日测评已完成，请明日再来~") wait_gone("今日测评已完成，请明日再来~", 5)
tap("Advanced/Go") wait_still()
tap("Menu/Go") wait("1/16")

-- Without a network nothing is lost.
network(false)
answer_all("注意力")
wait("网络断了，答案都还在。连上网，再点“重试”吧", 8) wait_still()
network(true)
tap("重试")
wait("测评报告", 8) wait_still()
tap("Report/Top/Back") wait_gone("DeepEvaluationNode")

-- The last report again
open_node("DeepEvaluationNode") wait_still()
tap("历史报告") wait_still()
tap("Reports/Paper/Advanced")
wait("测评报告") wait_still()
expect(find("DeepReportPanl").subDown.text, "注意力") -- also the ability that a message leaves out, the first one
tap("Result/Ask") wait("什么是测评得分") wait_still()
tap("Index/Paper/Close") wait_still()
back() wait_gone("DeepEvaluationNode")

-- Another birthday: what older children are asked was not answered today.
open_node("DeepEvaluationNode") wait_still()
tap("改生日") wait("BirthSelectNode/Paper") wait_still()
local year = place_of(find("Paper/Year"))
drag({ year.x, year.y }, { year.x, year.y - 220 }, 0.5) wait_still() wait(0.5)
tap("BirthSelectNode/Paper/Sure")
wait("信息保存成功！") wait_gone("信息保存成功！", 5)
expect(ask("REQUEST_USER_INFO_C2S").simpleInfo.ageType, "AGE_TYPE_7_10")
tap("Base/Go") wait("Menu/Go")
