#pragma once
#include "framework/MultilingualManager.h"
#include "stage/HotFix.h"

// A speech bubble that a tap closes.
//
//     talk->ShowTalk("30012000520", true, [this] { LetTheChildTry(); });
class TalkTeaching : public Component {
public:
    FIELDS(maskLayer, talkNode, talkContent)
    METHODS(ShowTalk, IsShow, SetTalkPos, SetTalkSize, OnClick)
    STATE(callBack)
    using Callback = std::function<void()>;

    void ShowTalk(std::string id, bool isMask, Callback callback = nullptr); // isMask: darkens what lies below
    void IsShow(bool isShow);
    void SetTalkPos(Vec3 at);
    void SetTalkSize(Vec2 size);

    void Created() override;
    void OnClick();

private:
    Ref<Object> maskLayer, talkNode;
    Ref<MultilingualText> talkContent;
    Callback callBack;
};
