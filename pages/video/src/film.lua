-- Makes a film in which 亮亮 speaks and shows things. The stage draws each picture, ffmpeg puts them together:
--     film { name = "course1", title = "注意力怎么练", … }      see courses.lua
-- It lies on its side, as the phone does that shows it, unless it `isUpright`.
local rate = 15
local voices, folder = "pages/video/src/voices/", "build/movie/"

local texts = {}
for line in io.lines(voices .. "lines.txt") do
    local name, text = line:match("^(%S+)%s+mood=%a+%s+(.+)$")
    texts[name] = text
end

local function output(command)
    local pipe = io.popen(command)
    local all = pipe:read("a")
    pipe:close()
    return all
end

-- How loud a spoken line is at each picture, 0 to 1
local function loudness(name)
    local hertz = 6000
    local sound = output(string.format("ffmpeg -v error -i %s%s.ogg -f s16le -ar %d -ac 1 -", voices, name, hertz))
    local levels, step = {}, hertz // rate * 2
    for at = 1, #sound - step, step do
        local sum = 0
        for i = at, at + step - 2, 20 do sum = sum + math.abs((string.unpack("<i2", sound, i))) end
        levels[#levels + 1] = math.min(sum / (step / 20) / 5000, 1)
    end
    return levels
end

-- Where in a line some of its words are heard: 0 to 1
local function when(text, words)
    local from = assert(text:find(words, 1, true), words .. " is not said in " .. text)
    return (utf8.len(text, 1, from) - 1) / utf8.len(text)
end

-- What is read below: as much of what is spoken just now as a glance takes in
local function captions(text)
    local most, all, said = 18, {}, 0
    local length = utf8.len(text)
    for _, mark in ipairs { "，", "。", "？", "！", "：" } do text = text:gsub(mark, mark .. "\n") end
    for words in text:gmatch("[^\n]+") do
        local last = all[#all]
        if last and not last.isOver and utf8.len(last.words .. words) <= most then
            last.words = last.words .. words
        else
            all[#all + 1] = { at = said / length, words = words }
        end
        all[#all].isOver = not words:find("，$") and not words:find("：$")
        said = said + utf8.len(words)
    end
    for _, caption in ipairs(all) do caption.words = caption.words:gsub("。$", ""):gsub("，$", "") end
    return all
end

-- ---- What 亮亮 shows: things that pop up when their words are heard ----

local pops = [[   CommonAnimationNew scale=yes isAutoPlay=yes
  - scaleAnimationList playTime=0.45 scaleList="0 1.08 1"]]

function thing(when, template, ...)
    return { when = when, string.format(template:gsub("POPS", pops), ...) }
end

-- Cards side by side:  cards { { "bed", "睡得够", mark = "right" }, … }
function cards(row)
    local width, gap = #row > 2 and 390 or 480, 30
    for i, card in ipairs(row) do
        row[i] = thing(card.when or card[2], [[
NAME size=%d,520 at=%d,35 active=no   Picture sprite=Common/Basicsprite/panel-paperPOPS
  Picture at=0,55 size=290,290   Picture sprite=%s keepsShape=yes
  Word at=0,-175 size=%d,90   Label text="%s" style=heading size=60 fit=shrink]],
            width, 260 + (i - (#row + 1) / 2) * (width + gap),
            card[1]:find("/") and card[1] or "Drawings/" .. card[1], width - 40, card[2])
        if card.mark then
            row[i][1] = row[i][1] .. string.format(
                "\n  Mark at=%d,225 size=120,120   Picture sprite=Common/OtherSprite/mark-%s", width // 2 - 50, card.mark)
        end
    end
    row[1].when = nil -- Nobody looks at an empty half.
    return row
end

local function portrait(who, x, y, size)
    return thing(nil, [[
NAME size=%d,%d at=%d,%d active=no   Picture color=#FFFDF6 rounding=%dPOPS
  Face at=0,4 size=%d,%d   Picture sprite=Drawings/%s keepsShape=yes]], size, size, x, y, size // 2, size * 7 // 10, size * 7 // 10, who)
end

-- What a grown-up says to a child:  talk("woman", "boy", "你是怎么想的？")
function talk(who, to, words, when)
    return {
        portrait(who, -160, -120, 330),
        portrait(to, 720, -140, 290),
        thing(when or words, [[
NAME size=1040,250 at=290,205 active=no   Picture sprite=Common/Basicsprite/panel-bubble-downPOPS
  Word at=0,4 size=940,220   Label text="%s" style=heading size=66 lineHeight=90]], words),
    }
end

-- To be remembered: lines with a tick; { words, when = … } where it is said otherwise
function ticks(list)
    for i, line in ipairs(list) do
        local words = line[1] or line
        list[i] = thing(line.when or words, [[
NAME size=860,150 at=260,%d active=no   Picture sprite=Common/Basicsprite/panel-paperPOPS
  Tick at=-340,0 size=100,100   Picture sprite=Common/OtherSprite/mark-right
  Word at=70,0 size=660,90   Label text="%s" style=heading size=64 align=left]], 400 - i * 172, words)
    end
    list[1].when = nil
    return list
end

-- Pictures, voices and soft music become one file.
local function join(about, seconds)
    local inputs, filters, spoken = "", "", ""
    for i, scene in ipairs(about) do
        if scene.line then
            inputs = inputs .. string.format(" -i %s%s.ogg", voices, scene.line)
            filters = filters .. string.format("[%d]adelay=%d[v%d];", select(2, inputs:gsub("-i", "")) + 1, math.floor(scene.spoken * 1000), i)
            spoken = spoken .. string.format("[v%d]", i)
        end
    end
    local count = select(2, spoken:gsub("v", ""))
    local command = string.format("ffmpeg -v error -y -framerate %d -i %s%s/%%05d.png -stream_loop -1 -i %s%s", rate, folder, about.name, about.music, inputs)
        .. string.format([[ -filter_complex "%s%samix=%d:normalize=0,aresample=44100,loudnorm=I=-18:TP=-3,aresample=44100,apad[s];]], filters, spoken, count)
        .. string.format([[[1]loudnorm=I=-38:TP=-9,aresample=44100,afade=out:st=%.1f:d=2[m];[s][m]amix=2:normalize=0[a];[0]%s[p]"]], seconds - 2, about.isUpright and "null" or "transpose=cclock")
        .. string.format(" -map [p] -map [a] -t %.2f -c:v libx264 -preset slower -tune animation -crf 30 -g 75 -pix_fmt yuv420p", seconds)
        .. " -c:a aac -b:a 56k -ac 1 -movflags +faststart server/served/tivora_app/movie/" .. about.name .. ".mp4"
    assert(os.execute(command), command)
    os.execute("rm -r " .. folder .. about.name)
end

function film(about)
    local now = 0
    local template = { about.ground, about.hero }
    local area = about.isUpright and "1080,1920" or "1920,1080"
    for i, scene in ipairs(about) do
        scene.text = texts[scene.line]
        scene.levels = scene.line and loudness(scene.line) or {}
        scene.from, scene.spoken = now, now + (scene.before or 0.5)
        scene.length = #scene.levels / rate
        now = scene.spoken + scene.length + (scene.after or i == #about and 2 or 0.8) -- The last words may sink in.
        scene.to = now
        scene.captions = scene.text and captions(scene.text) or {}
        template[#template + 1] = string.format("    Scene%d      size=%s active=no   Group", i, area)
        if scene.title then
            template[#template + 1] =
                string.format("      Title at=260,415 size=1200,120   Label text=\"%s\" style=title size=92 lineHeight=110", scene.title)
        end
        for number, thing in ipairs(scene) do
            thing.at = scene.spoken
                + (type(thing.when) == "number" and thing.when or thing.when and when(scene.text, thing.when) * scene.length or 0)
            thing.name = string.format("Thing%d_%d", i, number)
            template[#template + 1] = "      " .. thing[1]:gsub("^NAME", thing.name):gsub("\n", "\n      ")
        end
    end
    start { seed = 7, size = about.size or { 720, 1280 }, drawings = about.drawings or "pages/video/src/drawings", template = [[
Film            fill=0                     Mask
  Turned        size=]] .. area .. (about.isUpright and "" or " angle=-90") .. "\n" .. table.concat(template, "\n") .. [[

    Words       ]] .. about.words .. [[ Label style=title size=56 fit=shrink
]] }

    os.execute("rm -rf " .. folder .. about.name .. " && mkdir -p " .. folder .. about.name)
    now = math.ceil(now)
    about[#about].to = now
    local turned, liangliang = find("Turned"), find("Liangliang")
    local rig, words = liangliang:Child("Rig"), find("Turned"):Child("Words")
    local head = rig:Child("Body/Head")
    for i, scene in ipairs(about) do
        scene.object = turned:Child("Scene" .. i)
        for _, thing in ipairs(scene) do thing.object = scene.object:Child(thing.name) end
    end

    local function show(scene, time)
        if not scene.object.isActive then
            scene.object.isActive = true
            liangliang.Liangliang.mood = "Happy"
        end
        scene.object.Group.opacity = math.min(
            scene.from == 0 and 1 or (time - scene.from) / 0.3, scene.to == now and 1 or (scene.to - time) / 0.2, 1)
        for _, thing in ipairs(scene) do
            if time >= thing.at and not thing.object.isActive then thing.object.isActive = true end
        end
        if scene.each then scene.each(time - scene.spoken, scene) end

        local level = time >= scene.spoken and scene.levels[math.floor((time - scene.spoken) * rate) + 1]
        local mouth = head:Child("Mouth")
        if level then
            for _, caption in ipairs(scene.captions) do
                if time >= scene.spoken + caption.at * scene.length then words.text = caption.words end
            end
            rig:Child("Body").Picture.sprite = "Common/OtherSprite/mascot-speaking"
            head.angles, head.isActive, mouth.isActive = { 0, 0, 0 }, true, true
            mouth.scale = { 1, 0.25 + 0.75 * level }
        elseif mouth.isActive then
            liangliang.Liangliang.mood = scene.mood or "Happy"
        end
    end

    local every = tonumber(os.getenv("EVERY")) or 1 -- EVERY=15: a picture a second, to look at, and no film
    for frame = 0, now * rate - 1 do
        local time = frame / rate
        for _, scene in ipairs(about) do
            if time >= scene.from and time < scene.to then
                show(scene, time)
            elseif scene.object.isActive then
                scene.object.isActive, words.text = false, ""
            end
        end
        if frame % every == 0 then picture(string.format("%s%s/%05d.png", folder, about.name, frame // every)) end
        wait(1 / rate)
    end
    if every == 1 then join(about, now) end
    print(about.name, now)
end
