#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "widgets/AnnularSlider.h"

enum class ParentsVerifyType { None, timeLimitVerify, settingVerify, callbackVerify = 4, feedBackNodeVerify };

// The gate before what is for parents: a ring to be turned a full circle, the way that it asks for.
class ParentsVerifyNode : public Node {
public:
    FIELDS(topicTxt, mAnnularSlider, mClockwise, mClockwiseLeft, circleImage, digits)

    static void Open(ParentsVerifyType verifyType, std::function<void()> callback = nullptr);
    void Init() override;
    void IntoOutLine() override { IntoOnline(); }
    void ResestEvent(); // It was turned.
    void Close(bool isActiveClose = true) override;

private:
    void SkipNode();

    ParentsVerifyType verifyType = ParentsVerifyType::None;
    std::function<void()> endCallBack;
    Ref<Label> topicTxt;
    Ref<AnnularSlider> mAnnularSlider;
    Ref<Object> mClockwise, mClockwiseLeft;
    Ref<Picture> circleImage;
    std::vector<Ref<Label>> digits; // They look like a code, and decide nothing.
};
