-- On a phone with a camera in the screen the bar and the sentence above a game lie below it, and apart.
go_home { notch = 90 }
enter_level(28, 1)
wait(1)
local sentence, menu = find("SingleGameRootNode/BriefTeach"), find("Top/Menu")
local function gap() return place_of(menu).y - place_of(sentence).y end
local below_camera = gap()
go_home { device = "without" }
enter_level(28, 1)
wait(1)
sentence, menu = find("SingleGameRootNode/BriefTeach"), find("Top/Menu")
expect(math.abs(gap() - below_camera) < 1)
