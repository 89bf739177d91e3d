-- The first visit: two sentences, then the hand at the button, which alone can be tapped.
start { template = [[
Home     fill=0  Picture color=#8FD3F4
  Start  at=0,-400 size=820,170  Picture sprite=Common/Button/button-honey-large-normal  Button
  Other  at=0,-700 size=300,100  Picture  Button
  First  use=Prefab/OtherSundry/FirstGuideObj1
]] }
local guide = find("First/Guide").FirstGuideObj1
guide:Init(find("Start"), nil)
wait("Words/Hello", 1)
wait(1)
picture("hello.png")
wait("Words/Begin", 5)
wait(1)
picture("begin.png")
wait("First/Hand", 7)
wait(0.1)
picture("hand.png")
expect(not visible("First/Guide"))
tap("Start")
expect(not pcall(tap, "Other"))

guide:Rest() -- once more, from the beginning
expect(not visible("First/Hand"))
wait("Words/Hello", 1)
