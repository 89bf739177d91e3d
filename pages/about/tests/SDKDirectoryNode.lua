for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    go_home { size = size }
    open_node("SDKDirectoryNode")
    wait("SDKDirectoryNode")
    wait_still()
    picture("SDKDirectoryNode-" .. shape .. ".png")
end
