-- The shared pieces of screens: what can be tapped answers.
start { screen = "Gallery/Pieces" }
tap("困难")
expect(find("Kinds/Hard").Tab.isSet)
expect(not find("Kinds/Easy").Tab.isSet)
drag({ 0, 0 }, { 0, 700 }, 0.5)
wait_still()
tap("Music/Words/Switch")
expect(find("Music/Words/Switch").Toggle.isSet)
