-- The parents' courses: 亮亮 stands on the left, and what it speaks of appears beside it.
--     ./run drive pages/video/src/courses.lua      makes all; COURSE=3 only one
dofile("pages/video/src/film.lua")

local function course(about)
    if os.getenv("COURSE") and about.name ~= "course" .. os.getenv("COURSE") then return end
    about.ground = string.format([[
    Ground      size=1920,1080             Picture   Gradient top=%s bottom=%s
    Light       at=260,40 size=1500,1500   Picture sprite=Common/Basicsprite/glow color=#FFFFFF%s
    Hill        at=-200,-1240 size=3400,1800   Picture color=#FFFFFF%s rounding=900]], about.top, about.bottom, about.isNight and "20" or "70", about.isNight and "12" or "38")
    about.hero = "    Liangliang  at=-650,-85 size=560,653 use=Controls/Liangliang\n      + Liangliang patience=0"
    table.insert(about, 1, { before = 0, after = 2.6, thing(nil, [[
NAME size=1000,640 at=270,70 active=no
  Picture at=0,110 size=746,420   Picture sprite=UIResources/Node/ParentsVideoNode/Sprite/DefaultLoad/%s rounding=56
  Title at=0,-210 size=760,170 scale=1.25 use=Controls/Plaque text=%s]], about.picture, about.title) })
    about.words = "at=260,-335 size=1240,90" -- The player's slider lies below.
    about.music = "server/served/tivora_app/music/Rest/55010006.mp3"
    film(about)
end

local function scene(line, title, things, mood)
    things.line, things.title, things.mood = line, title, mood
    return things
end

course { name = "course1", title = "注意力怎么练", picture = "course_1", top = "#FFC3B5", bottom = "#FF8274",
    scene("Focus1", "专心的时间，会慢慢变长", { thing(nil, [[
NAME size=1100,520 at=260,35 active=no   Picture sprite=Common/Basicsprite/panel-paper
  One at=-430,155 size=140,140   Picture sprite=Drawings/seedling
  Two at=-430,0 size=140,140   Picture sprite=Drawings/sunflower
  Three at=-430,-155 size=140,140   Picture sprite=Drawings/deciduous-tree
  Short at=-320,155 pivot=0,0.5 size=120,70   Picture color=#FFC940 rounding=35   CommonAnimationNew scale=yes isAutoPlay=yes
    - scaleAnimationList delayTime=0.5 playTime=0.6 scaleList="0,1 1,1"
  Middle at=-320,0 pivot=0,0.5 size=360,70   Picture color=#FFC940 rounding=35   CommonAnimationNew scale=yes isAutoPlay=yes
    - scaleAnimationList delayTime=0.9 playTime=0.8 scaleList="0,1 1,1"
  Long at=-320,-155 pivot=0,0.5 size=790,70   Picture color=#FFC940 rounding=35   CommonAnimationNew scale=yes isAutoPlay=yes
    - scaleAnimationList delayTime=1.3 playTime=1.2 scaleList="0,1 1,1"]]) }),
    scene("Focus2", "减少打扰", cards { { "television", "电视", mark = "wrong" }, { "mobile-phone", "手机", mark = "wrong" }, { "puzzle-piece", "只留这个", when = "只留", mark = "right" } }),
    scene("Focus3", "从短的开始", cards { { "stopwatch", "5 分钟", when = "五分钟" }, { "playground-slide", "歇一歇" }, { "stopwatch", "6 分钟", when = "再多" } }),
    scene("Focus4", "拆成小步", (function()
        local pieces = {}
        for y = -1, 1 do
            for x = -1, 1 do
                local isCorner = x ~= 0 and y ~= 0
                pieces[#pieces + 1] = thing(isCorner and "四个角" or "中间", "NAME size=164,164 at=%d,%d active=no   Picture sprite=Common/Basicsprite/cell-%sPOPS",
                    260 + x * 174, 35 + y * 174, isCorner and "chosen" or "right")
            end
        end
        return pieces
    end)()),
    scene("Focus5", "不打断", cards { { "speech-balloon", "急着问", when = "别问", mark = "wrong" }, { "graduation-cap", "急着教", when = "别教", mark = "wrong" }, { "puzzle-piece", "让他玩", when = "不打断", mark = "right" } }),
    scene("Focus6", "睡好，跑够", cards { { "bed", "睡得够" }, { "soccer-ball", "跑得够" }, { "sun", "到外面" } }),
    scene("Focus7", "夸他坚持", talk("woman", "boy", "刚才有点难，\\n你一直没有放弃！", "刚才有点难")),
    scene("Focus8", "记住三件事", ticks { "少打扰", "时间短", "不打断" }, "Glad"),
}

course { name = "course2", title = "陪孩子玩游戏", picture = "course_2", top = "#BDEBD3", bottom = "#4CC396",
    scene("Play1", "坐下来，看着他", cards { { "woman", "坐在旁边", when = "坐在他旁边" }, { "eyes", "认真看着" }, { "red-heart", "更起劲", when = "玩得更起劲" } }),
    scene("Play2", "让他自己来", cards { { "hourglass-not-done", "手放慢", when = "手放慢" }, { "magnifying-glass-tilted-left", "看他怎么试", when = "看看他怎么试" }, { "smiling-face-with-smiling-eyes", "错了没关系", when = "错了" } }),
    scene("Play3", "先等一等", (function()
        local things = talk("woman", "boy", "你是怎么想的？")
        for i = 1, 10 do -- It counts to ten.
            things[#things + 1] = thing(1.2 + 0.25 * i, "NAME size=42,42 at=%d,-140 active=no   Picture color=#FFC940 rounding=21POPS", 285 + (i - 5.5) * 56)
        end
        return things
    end)()),
    scene("Play4", "只帮一小步", talk("man", "girl", "先看看左边，\\n有没有一样的？", "先看看左边")),
    scene("Play5", "请他当老师", cards { { "graduation-cap", "他当老师", when = "当老师" }, { "speech-balloon", "讲给您听", when = "教您怎么玩" }, { "light-bulb", "想得更清楚" } }),
    scene("Play6", "输了，先抱一抱", talk("woman", "girl", "差一点点，真可惜！", "差一点点")),
    scene("Play7", "玩完了，聊一聊", talk("man", "boy", "哪一关最好玩？\\n哪里最难？", "哪一关")),
    scene("Play8", "每天十分钟", cards { { "stopwatch", "10 分钟", when = "十分钟" }, { "mobile-phone", "手机", mark = "wrong" }, { "red-heart", "好好陪他", mark = "right" } }, "Glad"),
}

course { name = "course3", title = "睡前安静时光", picture = "course_3", top = "#6F62C4", bottom = "#2F2D74", isNight = true,
    scene("Sleep1", "一起慢下来", cards { { "stopwatch", "睡前半小时", when = "睡前" }, { "crescent-moon", "全家慢下来", when = "全家" } }),
    scene("Sleep2", "把灯光调暗", cards { { "television", "屏幕", mark = "wrong" }, { "light-bulb", "把灯调暗" }, { "crescent-moon", "该睡觉了" } }),
    scene("Sleep3", "每晚一样的顺序", cards { { "bathtub", "洗澡" }, { "toothbrush", "刷牙" }, { "bed", "上床" } }),
    scene("Sleep4", "读一个小故事", cards { { "open-book", "小故事" }, { "teddy-bear", "越来越轻" }, { "crescent-moon", "越来越慢" } }),
    scene("Sleep5", "深呼吸三次", (function()
        local things = { thing(nil, "NAME size=600,600 at=260,45 active=no   Picture color=#FFFFFF24 rounding=320\n  Balloon at=0,20 size=400,400   Picture sprite=Drawings/balloon keepsShape=yes") }
        things.each = function(time, scene) -- It breathes with the words.
            local part = time / scene.length
            local size = part < 0.25 and 0.7 or part < 0.65 and 0.7 + (part - 0.25) / 0.4 * 0.6 or math.max(1.3 - (part - 0.65) / 0.35 * 0.6, 0.7)
            things[1].object:Child("Balloon").scale = { size, size, 1 }
        end
        return things
    end)()),
    scene("Sleep6", "听一段音乐", cards { { "UIResources/Node/RestRootNode/Sprite/DefaultLoad/cradle", "休息室" }, { "musical-notes", "安静的音乐", when = "里的音乐" }, { "stopwatch", "自己会停", when = "定好时间" } }, "Asleep"),
    scene("Sleep7", "睡多久才够", ticks { { "3～5 岁：10～13 小时", when = "一天要睡" }, { "6 岁以上：9～12 小时", when = "要睡九" } }),
    scene("Sleep8", "晚安，好梦", cards { { "bed", "同一个时间" }, { "crescent-moon", "晚安", when = "祝你们" } }, "Asleep"),
}

course { name = "course4", title = "屏幕时间", picture = "course_4", top = "#BFE4FB", bottom = "#58AEEB",
    scene("Screen1", "三个问题", cards { { "television", "看什么" }, { "stopwatch", "看多久" }, { "woman", "和谁看", when = "和谁" } }),
    scene("Screen2", "两到五岁", cards { { "stopwatch", "1 小时以内", when = "不超过" }, { "magnifying-glass-tilted-left", "先挑好" }, { "man", "陪着看", when = "陪着他看" } }),
    scene("Screen3", "先说好，再打开", talk("man", "boy", "今天玩二十分钟，\\n玩完了，我们下楼走走。", "今天玩")),
    scene("Screen4", "定好玩多久", cards { { "mobile-phone", "家长设置" }, { "stopwatch", "定好时间", when = "定好玩多久" }, { "Common/OtherSprite/mascot-sleeping", "歇一歇", when = "我就去睡觉" } }, "Asleep"),
    scene("Screen5", "提前说一声", talk("woman", "girl", "还有五分钟，\\n玩完这一关就停哦。", "提前五分钟")),
    scene("Screen6", "眼睛也要休息", cards { { "eyes", "20 分钟", when = "二十分钟" }, { "mountain", "看看远处" }, { "sun", "户外去玩" } }),
    scene("Screen7", "把屏幕放下", cards { { "fork-and-knife-with-plate", "吃饭的时候" }, { "bed", "睡前一小时" }, { "house-with-garden", "全家一起", when = "全家" } }),
    scene("Screen8", "从今天开始", cards { { "eyes", "孩子跟您学", when = "孩子就怎么学" }, { "steaming-bowl", "没有手机的晚饭" } }, "Glad"),
}

course { name = "course5", title = "表扬的方法", picture = "course_5", top = "#FFE9A8", bottom = "#FFB84A",
    scene("Praise1", "夸聪明，不如夸努力", talk("man", "boy", "你真聪明！")),
    scene("Praise2", "夸他怎么做到的", talk("woman", "boy", "你试了三种办法，\\n终于找到了！", "你试了")),
    scene("Praise3", "说得具体一点", talk("man", "girl", "你把积木按颜色分好了，\\n这个办法真好！", "你把积木")),
    scene("Praise4", "没做成，也能夸", ticks { "他坚持了", "他又试了一次", "他会请人帮忙" }),
    scene("Praise5", "和昨天的自己比", cards { { "seedling", "上次" }, { "sunflower", "这次" } }),
    scene("Praise6", "夸得真心", cards { { "red-heart", "真心" }, { "smiling-face-with-smiling-eyes", "微笑" }, { "hugging-face", "拥抱" } }),
    scene("Praise7", "今晚就试试", talk("woman", "girl", "今天你自己收好了玩具，\\n我看见了！", "说一件")),
    scene("Praise8", "记住三件事", ticks { "夸努力", "夸具体", "夸真心" }, "Glad"),
}

local function paper(when, inside)
    return thing(when, "NAME size=1100,560 at=260,45 active=no   Picture sprite=Common/Basicsprite/panel-paper\n" .. inside)
end

course { name = "course6", title = "读懂测评报告", picture = "course_6", top = "#DCD3FA", bottom = "#8E7AE4",
    scene("Report1", "先别急着看分数", { thing(nil, [[
NAME size=926,521 at=260,40 active=no   Picture sprite=UIResources/Node/ParentsVideoNode/Sprite/DefaultLoad/course_6 rounding=56POPS]]) }),
    scene("Report2", "这一次的表现", {
        paper(nil, [[
  Ring at=-250,0 size=430,430   Picture sprite=Common/Basicsprite/ring color=#FFF0D6
    Full fill=0   Picture sprite=Common/Basicsprite/ring color=#FFC940 fill=Clockwise filled=0.7
    Number at=0,8 size=300,150   Label text=70 style=cheer size=140 lineHeight=150]]),
        thing("困了", "NAME size=200,200 at=500,145 active=no   Picture sprite=Drawings/bed keepsShape=yesPOPS"),
        thing("饿了", "NAME size=200,200 at=500,-85 active=no   Picture sprite=Drawings/steaming-bowl keepsShape=yesPOPS"),
    }),
    scene("Report3", "看看这条小坡", {
        paper(nil, "  Slope at=0,0 size=1000,422   Picture sprite=Drawings/slope"),
        thing("圆点", "NAME size=64,64 at=442,133 active=no   Picture color=#FFFFFF rounding=32POPS\n  Dot size=46,46   Picture color=#FFAE2B rounding=23"),
    }),
    scene("Report4", "六项能力", {
        paper(nil, [[
  Grid size=480,480   Picture sprite=Drawings/abilities
  One at=0,238 size=240,50   Label text=思维力 style=heading size=44
  Two at=310,118 size=240,50   Label text=注意力 style=heading size=44
  Three at=310,-118 size=240,50   Label text=反应力 style=heading size=44
  Four at=0,-242 size=240,50   Label text=观察力 style=heading size=44
  Five at=-310,-118 size=240,50   Label text=语言力 style=heading size=44
  Six at=-310,118 size=240,50   Label text=记忆力 style=heading size=44]]),
        thing("角越", "NAME size=480,480 at=260,45 active=no   Picture sprite=Drawings/abilities-nowPOPS"),
    }),
    scene("Report5", "和自己的上一次比", {
        paper(nil, [[
  Line at=0,20 size=1000,422   Picture sprite=Drawings/history
  Last at=120,-150 size=240,60   Label text=上一次 style=heading size=44
  Now at=360,-150 size=240,60   Label text=这一次 style=heading size=44]]),
        thing("上一次", "NAME size=64,64 at=620,151 active=no   Picture color=#FFFFFF rounding=32POPS\n  Dot size=46,46   Picture color=#FFAE2B rounding=23"),
    }),
    scene("Report6", "推荐的游戏", cards { { "GameDisPlay/gamedisplay_1", "挑喜欢的", when = "挑一个" }, { "GameDisPlay/gamedisplay_4", "每天玩" }, { "stopwatch", "十来分钟" } }),
    scene("Report7", "它只是参考", cards { { "magnifying-glass-tilted-left", "只是参考" }, { "stethoscope", "问问医生", when = "要是" } }),
    scene("Report8", "最了解孩子的人", cards { { "woman", "是您", when = "最了解" }, { "red-heart", "多看见一点" } }, "Glad"),
}
