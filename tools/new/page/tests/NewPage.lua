for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    start { page = "NewPage", size = size }
    wait("NewPage")
    wait_still()
    picture("NewPage-" .. shape .. ".png")
end
