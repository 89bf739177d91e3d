-- Nothing begins before the parents have agreed, and they can read first what to.
start { device = "new" }
wait(2)
expect_visible("给家长的话")
for button, chapter in pairs { Agreement = "一、谁可以使用", Privacy = "一、我们收集什么", Child = "一、只收集需要的" } do
    tap("Consent/" .. button)
    wait(0.2)
    expect_visible("AgreementNode")
    expect(find("Chapter").text:find(chapter, 1, true) ~= nil)
    for _, label in ipairs(find_all("Label", "AgreementNode")) do -- What only the owner can tell is there, or left out.
        expect(label.Label.text:find("〈", 1, true), nil)
    end
    back()
    wait(0.2)
    expect(not visible("AgreementNode"))
end
tap("Consent/Privacy") wait(0.2)
tap("SDK 目录") wait("SDKDirectoryNode") wait(1)
back() wait(0.2) back() wait(0.2)
for _, sound in ipairs(sounds()) do expect(sound.clip ~= "bgm_kid") end -- Nobody is at home yet.
expect(#requests(), 0)
tap("Refuse")
expect(has_quit())

start { device = "new" } -- It asks again,
wait("Sure")
tap("Consent/Sure")
wait("LoginPage")

start { device = "new" } -- but only once.
wait("LoginPage", 3)

start { device = "before", hasAgreed = true } -- Who has agreed to other texts is asked again, and hears why.
wait("我们更新了说明，请再读一读")
wait(1)
expect(#requests(), 0)
picture("again.png")
tap("Consent/Sure")
wait("LoginPage")

start { device = "alone", isServerInside = true } -- The app brings its server: all stays here, and the texts say so.
wait("这些信息只留在这台设备里")
expect(not visible("大概位置"))
tap("Consent/Privacy") wait(0.2)
expect_visible("AgreementNode")
expect(find("Chapter").text:find("只留在这台设备里", 1, true) ~= nil)
