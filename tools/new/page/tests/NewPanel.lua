for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    start { screen = "UIResources/Node/NewPanel/Prefab/NewPanel", size = size }
    wait("NewPanel")
    wait_still()
    picture("NewPanel-" .. shape .. ".png")
end
