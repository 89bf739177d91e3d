#pragma once
#include "stage/HotFix.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/HollowOutMask.h"

// The first visit: 亮亮 says two sentences and flies to its place on the home page; then a hand shows what to tap.
// A tap leads on at once. It plays each time it is shown. The template is
// common/templates/OtherSundry/FirstGuideObj1.txt.
class FirstGuideObj1 : public Component {
public:
    FIELDS(laba1, laba2, laba3, firstGuideMask, shou, desc1, desc2, newPos, parent, waitNextTimer, labaTimer, moveTimer,
        animTimer, audioNames, anim1, anim2, hollowOutMask)
    METHODS(Init, Rest)
    STATE(target, mascot, isShow, isTapped)

    // What the hand will show, and what brings in the page's own 亮亮 once this one has flown there
    void Init(Ref<Object> guideObj1Mask, Ref<CommonAnimationNew> maveloAnim);
    void Rest(); // from the beginning, unless it plays already

    void Enabled() override { Rest(); }
    void Disabled() override { isShow = true; }

private:
    Routine PlaySpeaker();
    Routine Wait(float seconds); // or until a tap
    Routine PlayGuide();

    Ref<Object> laba1, laba2, laba3;  // the speaker's waves
    Ref<Object> firstGuideMask, shou; // the night around what to tap, and the hand; they stay when the guide has ended
    Ref<HollowOutMask> hollowOutMask;
    Ref<Object> desc1, desc2;             // the sentences
    Ref<CommonAnimationNew> anim1, anim2; // bring them in by scale and away by place
    Ref<Object> parent, newPos;           // what flies away, and where to
    std::vector<std::string> audioNames;  // of the two sentences
    float waitNextTimer = 4;              // for the second sentence
    float labaTimer = 0.3f, moveTimer = 0.6f, animTimer = 0.5f;
    Ref<Object> target;
    Ref<CommonAnimationNew> mascot;
    bool isShow = true; // It may begin.
    bool isTapped = false;
};
