-- A picture for each line of a course: its drawing, with the words below. make.sh turns them and puts them together.
local sentences = {}
for line in io.lines("pages/video/src/courses/lines.txt") do
    sentences[#sentences + 1] = line:match("mood=%a+%s+(.+)$")
end
for i, words in ipairs(sentences) do
    local course = (i - 1) // 3 + 1
    start { template = string.format([[
Film            fill=0                     Mask
  Turned        size=1920,1080 angle=-90
    Picture     size=1920,1080             Picture sprite=UIResources/Node/ParentsVideoNode/Sprite/DefaultLoad/course_%d
    Band        at=0,440 size=1920,200     Picture color=#1C1B49C8
      Words     size=1760,200              Label text="%s" style=parentHeading size=66 lineHeight=90 color=#FFFFFF
]], course, words) }
    wait(0.2)
    picture(string.format("build/movie/%d_%d.png", course, (i - 1) % 3 + 1))
end
