for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    go_home { size = size }
    open_node("AboutUsPanl", true)
    wait("AboutUsPanl")
    wait_still()
    picture("AboutUsPanl-" .. shape .. ".png")
end
for _, row in ipairs { "Privacy", "Terms", "Child", "Service", "Licences" } do
    tap("AboutUsPanl/Card/" .. row)
    wait("AgreementNode") wait_still()
    if row == "Privacy" then
        tap("SDK 目录")
        wait("SDKDirectoryNode") wait_still()
        back() wait_gone("SDKDirectoryNode") wait(0.5)
    end
    if row == "Licences" then
        picture("licences.png")
        local all = ""
        for _, chapter in ipairs(find_all("Label", "AgreementNode/Sheet")) do all = all .. chapter.Label.text end
        for _, maker in ipairs { "Microsoft", "Maple Mono", "Unicode", "Frank Wen", "Kokoro", "Sam Lantinga", "libwebp", "Opus", "musl", "LESSER" } do
            expect(all:find(maker, 1, true) ~= nil)
        end
    end
    back() -- closes the agreement, and only that
    wait_gone("AgreementNode") wait(0.5)
    expect_visible("AboutUsPanl")
end
for _ = 1, 19 do tap("AboutUsPanl/Card/Icon") end
wait(0.5)
expect(not visible("调试日志已开启"))
tap("AboutUsPanl/Card/Icon")
wait("调试日志已开启", 2)
wait(3)
back()
wait_gone("AboutUsPanl")

-- Where the agreements have a web site, the browser shows them.
go_home { agreements = "https://agreements.invalid" }
open_node("AboutUsPanl", true) wait_still()
tap("AboutUsPanl/Card/Terms") wait(0.5)
expect(phone()[#phone()], "Tool.OpenUrl(https://agreements.invalid/kid-yhxy.html)")
expect(not visible("AgreementNode"))
back()
wait_gone("AboutUsPanl")
