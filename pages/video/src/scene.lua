-- The film behind 训练介绍, picture by picture. It lies on its side, as the phone does; make.sh turns it.
local folder, seconds, rate = "build/movie/", 15, 15
start { seed = 7, template = [[
Film            fill=0                     Mask
  Turned        size=1920,1080 angle=-90
    Hills       at=0,-60 size=1920,3200    Picture sprite=Common/Background/home-hills   CommonAnimationNew point=yes isAutoPlay=yes
      - pointAnimationList playTime=15 caSpace=RectTransformSelf pointList="0,-60 0,-260"
    Rays        at=0,-40 size=1700,1700 scale=0    Picture sprite=Common/OtherSprite/rays color=#FFFFFFB0   CommonAnimationNew scale=yes angle=yes isAutoPlay=yes
      - scaleAnimationList delayTime=8.8 playTime=0.6 scaleList="0 1"
      - angleAnimationList playTime=15 angleList="0,0,0 0,0,40"
    One         at=-480,180 size=400,400 scale=0   Picture sprite=GameDisPlay/gamedisplay_1   CommonAnimationNew scale=yes isAutoPlay=yes
      - scaleAnimationList delayTime=4 playTime=0.5 scaleList="0 1.15 1"
      - scaleAnimationList delayTime=3.9 playTime=0.3 scaleList="1 0"
    Two         at=0,180 size=400,400 scale=0      Picture sprite=GameDisPlay/gamedisplay_4   CommonAnimationNew scale=yes isAutoPlay=yes
      - scaleAnimationList delayTime=4.6 playTime=0.5 scaleList="0 1.15 1"
      - scaleAnimationList delayTime=3.3 playTime=0.3 scaleList="1 0"
    Three       at=480,180 size=400,400 scale=0    Picture sprite=GameDisPlay/gamedisplay_14   CommonAnimationNew scale=yes isAutoPlay=yes
      - scaleAnimationList delayTime=5.2 playTime=0.5 scaleList="0 1.15 1"
      - scaleAnimationList delayTime=2.7 playTime=0.3 scaleList="1 0"
    Left        at=-400,250 size=240,240 angle=12 scale=0   Picture sprite=Common/OtherSprite/star-full   CommonAnimationNew scale=yes isAutoPlay=yes
      - scaleAnimationList delayTime=9.2 playTime=0.5 scaleList="0 1.2 1"
    Middle      at=0,330 size=300,300 scale=0      Picture sprite=Common/OtherSprite/star-full   CommonAnimationNew scale=yes isAutoPlay=yes
      - scaleAnimationList delayTime=9.6 playTime=0.5 scaleList="0 1.2 1"
    Right       at=400,250 size=240,240 angle=-12 scale=0   Picture sprite=Common/OtherSprite/star-full   CommonAnimationNew scale=yes isAutoPlay=yes
      - scaleAnimationList delayTime=10 playTime=0.5 scaleList="0 1.2 1"
    Flight      size=0,0                   CommonAnimationNew point=yes isAutoPlay=yes
      - pointAnimationList playTime=1.2 ease=out caSpace=RectTransformSelf pointList="-1400,200 0,-40"
      - pointAnimationList delayTime=2.2 playTime=0.6 ease=inOut caSpace=RectTransformSelf pointList="0,-40 0,-290"
      Happy     size=600,700               Picture sprite=Common/OtherSprite/mascot-happy   CommonAnimationNew point=yes isAutoPlay=yes isLoop=yes
        - pointAnimationList playTime=1.6 ease=inOut caSpace=RectTransformSelf pointList="0,0 0,24 0,0"
]] }
for frame = 1, seconds * rate do
    if frame == 9 * rate then find("Happy").Picture.sprite = "Common/OtherSprite/mascot-cheering" end
    picture(string.format("%s%03d.png", folder, frame))
    wait(1 / rate)
end
