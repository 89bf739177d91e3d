#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "widgets/AnnularSlider.h"
#include "widgets/CommonAnimationNew.h"

enum class ParentsVerifyType { None, timeLimitVerify, settingVerify, callbackVerify = 4, feedBackNodeVerify };
CHOICES(ParentsVerifyType, None, timeLimitVerify, settingVerify, 3, callbackVerify, feedBackNodeVerify)

// One of the numbers below the ring. They look like a code, and decide nothing.
class NumBtnItem : public Component {
public:
    FIELDS(anim, imgColor, num)
    METHODS(Init, SetFailMarkStatus)
    STATE(usual)
    void Init(int digit);
    void Started() override { anim->PlayAll(); }
    void SetFailMarkStatus(bool isWrong); // A wrong one shakes, a right one is tinted for a moment.

private:
    Ref<CommonAnimationNew> anim;
    Ref<Picture> imgColor;
    Ref<Label> num;
    Color usual;
};

// The gate before what is for parents: a ring to be turned a full circle by its knob, the way that it asks for. After
// two tries it closes, so that nobody gets in by scribbling.
class ParentsVerifyNode : public Node {
public:
    FIELDS(topicTxt, mAnnularSlider, mClockwise, mClockwiseLeft, circleImage, digits)
    METHODS(ResestEvent, SkipNode, Down)
    STATE(verifyType, endCallBack, IsClockwise, isStroke, failures)

    static void Open(ParentsVerifyType verifyType, std::function<void()> callback = nullptr);
    void Init() override;
    void IntoOutLine() override;
    void ResestEvent(); // It was turned.
    void Close(bool isActiveClose = true) override;

private:
    void SkipNode();
    void InitData();
    void Down(); // a number
    void OnStroke();

    ParentsVerifyType verifyType = ParentsVerifyType::None;
    std::function<void()> endCallBack;
    Ref<Label> topicTxt;
    Ref<AnnularSlider> mAnnularSlider;
    Ref<Object> mClockwise, mClockwiseLeft;
    Ref<Picture> circleImage;
    std::vector<Ref<NumBtnItem>> digits;
    bool IsClockwise = true, isStroke = false;
    int failures = 0;
};
