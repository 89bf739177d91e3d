#pragma once
#include "framework/Node.h"
#include "stage/Camera.h"
#include "stage/Control.h"
#include "stage/Label.h"

// A photo with 亮亮: what the camera sees shows through the window of a frame, and four frames slide past.
class GroupPhotoNode : public Node {
public:
    FIELDS(layoutElements, camera, LeftButton, RightButton, turnBtn, text, common, btn, Content, flash, SharePanel,
        papers, image, againBtn, SaveBtn, btnWechat, btnWechatRound, btnQQ, Share, ShareIcon)

    void Init() override;
    void Open() override;
    void Close(bool isActiveClose) override;
    void Update() override;

private:
    Routine SetUpCamera();
    Routine MoveToLeft(int direction); // 1: the frame on the left comes in, −1 the one on the right
    void ShowCaption();
    void TakePhoto();
    void ShowPhoto(Pixels taken);
    void BackToFraming();
    enum class App { Wechat, QQ };
    void ShareTo(App app, std::function<void(const Pixels&)> send);

    std::vector<Ref<Object>> layoutElements; // the frames
    Ref<Camera> camera;
    Ref<Control> LeftButton, RightButton;
    Ref<Object> turnBtn, btn; // the other camera; the shutter
    Ref<Label> text;
    Ref<Object> common; // the caption, with its panel
    Ref<Object> Content, flash;
    int frame = 1;

    Ref<Object> SharePanel, againBtn, SaveBtn;
    std::vector<Ref<Object>> papers;
    Ref<Picture> image; // the photo on it
    Ref<Object> btnWechat, btnWechatRound, btnQQ;
    Ref<Object> Share; // what friends get: the photo with an invitation
    Ref<Picture> ShareIcon;
    Pixels photo;
};
