-- A module may call anything at any time: what makes no sense is refused or does nothing, and the app goes on.
publish("commonresources/hotfix", signed [[
local MainPageHotFix = class("MainPageHotFix")
function MainPageHotFix:Open()
    self.instance:Open()
    local page = self.instance.object
    local refused = 0
    for _, deed in ipairs {
        function() ProtobufByteBuffer.ReadInt(nil) end,
        function() SceneObjectPool.Get(nil) end,
        function() UIUtils.SpritTexture(5000, 0) end,
    } do
        refused = refused + (pcall(deed) and 0 or 1)
    end

    local update = NodeManager.OpenFloatNode("UpdateVersionNode")
    update:VersionUpdate({ { Url = "https://files.invalid/a", Path = "a", Length = 5 } }, "2.8.0", 5)
    update:Close(false)

    local card = Object.New("Card", page):Add("Picture")
    local cards = SceneObjectPool.Create(card)
    local first, second = SceneObjectPool.Get(cards), SceneObjectPool.Get(cards)
    SceneObjectPool.Return(cards, first)
    local note = Object.New("Told", page)
    note:Add("Label"):SetText(refused .. " " .. tostring(first.object.isActive) .. " "
        .. tostring(SceneObjectPool.Get(cards) == first and first ~= second))
end
]])
go_home { device = "anna" }
expect(find("Told").text, "3 false true")
wait("先玩", 30) -- Its file cannot be had.
tap("先玩")
wait_gone("先玩")
expect(has_quit(), false)

start_game(29, 1, 1)
wait(function() return playing() and playing().isOpen end, 30)
find("Game29Node"):PlayEnterAnim() -- Nothing follows.
wait(3)
