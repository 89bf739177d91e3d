for shape, size in pairs { phone = { 1080, 1920 }, long = { 1080, 2400 }, tablet = { 1440, 1920 } } do
    go_home { size = size }
    open_node("SDKDirectoryNode")
    wait("SDKDirectoryNode")
    wait_still()
    picture("SDKDirectoryNode-" .. shape .. ".png")
end
for _, maker in ipairs(find_all("Maker", "SDKDirectoryNode")) do -- The owner fills in who runs the services.
    expect(maker.Label.text:find("〈", 1, true), nil)
end
