-- Name, sex, age and birthday, as the server has them afterwards
local function profile() return ask("REQUEST_USER_INFO_C2S").simpleInfo end
local function turn(wheel, to)
    for _ = 1, 30 do
        local off = place_of(find(wheel .. "/View/List/" .. to)).y - place_of(find(wheel)).y
        if math.abs(off) < 20 then return end
        local at = place_of(find(wheel))
        drag({ at.x, at.y }, { at.x, at.y - math.max(-220, math.min(220, off)) }, 0.5)
        wait_still() wait(0.5)
    end
    error(wheel .. " does not come to " .. to)
end

go_home()
tap("Tabs/MyPanl") wait(1)
tap("Child/Data")
wait("PersonalDataNode/Save") wait_still()
picture("profile.png")
expect_visible("请选择")

-- The 29th of February is gone in the year after.
tap("Body/Birthday")
wait("BirthSelectNode/Paper") wait_still()
turn("Paper/Year", "2016") turn("Paper/Month", "02") turn("Paper/Day", "29") turn("Paper/Year", "2017")
wait(1)
picture("birthday.png")
tap("BirthSelectNode/Paper/Sure")
wait_gone("BirthSelectNode")
expect_visible("2017-02-28")

tap("Choices/Girl") tap("Choices/Large")
tap("PersonalDataNode/Save")
wait("修改年龄会重新安排训练计划，确定吗？") wait_still()
tap("取消") wait(0.5)
back() wait_gone("PersonalDataNode")
expect(profile().birthday, 0) -- Nothing was saved.

tap("Child/Data")
wait("PersonalDataNode/Save") wait_still()
expect_visible("请选择")
open_node("BirthSelectNode", true) wait_still() -- as modules do: the screen below gets the date, too
turn("Paper/Year", "2015")
tap("BirthSelectNode/Paper/Sure")
wait_gone("BirthSelectNode")
expect(visible("PersonalDataNode") and not visible("请选择"))
back() wait_gone("PersonalDataNode")
tap("Child/Data")
wait("PersonalDataNode/Save") wait_still()
tap("Body/Birthday") wait("BirthSelectNode/Paper") wait_still()
turn("Paper/Year", "2018") turn("Paper/Month", "04") turn("Paper/Day", "30")
tap("BirthSelectNode/Paper/Sure") wait_gone("BirthSelectNode")
tap("Field/Text") find("Field/Text").InputField:SetText("") write("很长很长的小名安娜")
tap("Choices/Girl")
tap("PersonalDataNode/Save")
wait("确定") wait_still() tap("确定")
wait("信息保存成功！", 5) wait_gone("PersonalDataNode", 5) wait_gone("SimpleTip", 8)
local saved = profile()
expect(saved.nickName, "很长很长的小名安娜")
expect(saved.birthday, 1525017600000) -- midnight in China
expect(saved.sex, "SEX_FEMALE")

-- A name that the server refuses: the page stays, and so does the old name.
tap("Child/Data") wait("PersonalDataNode/Save") wait_still()
find("Field/Text").InputField:SetText("笨蛋")
tap("PersonalDataNode/Save") wait(3)
expect_visible("PersonalDataNode")
expect(profile().nickName, "很长很长的小名安娜")
picture("refused.png")
while visible("TipManager") and pcall(tap, "确定") do wait(1) end
back() wait_gone("PersonalDataNode") wait(1)

-- Saved once more as it is, nothing changes and nothing is asked.
tap("Child/Data") wait("PersonalDataNode/Save") wait_still()
tap("PersonalDataNode/Save")
wait("信息保存成功！", 5) wait_gone("SimpleTip", 8)
expect(profile().nickName, "很长很长的小名安娜")

network(false) wait(1)
tap("Child/Data") wait(1)
expect(not visible("PersonalDataNode"))
