#pragma once
#include "framework/Node.h"
#include "framework/ShareManager.h"
#include "stage/Camera.h"
#include "stage/Control.h"
#include "stage/Label.h"

// A photo with 亮亮: what the camera sees shows through the window of a frame, and four frames slide past.
class GroupPhotoNode : public Node {
public:
    FIELDS(layoutElements, rawImages, camera, LeftButton, RightButton, turnBtn, text, common, arrows, btn, Content,
        flash, SharePanel, papers, image, againBtn, SaveBtn, WeiXinBtn, FriendBtn, QQBtn, Share, ShareIcon)
    METHODS(SwitchCamera, SetUpCamera, PlayArrows, MoveToLeft, ShowCaption, TakePhoto, BackToFraming, ShareTo)
    STATE(frame, photos)

    void Init() override;
    void Open() override;
    void IntoOutLine() override;
    void Close(bool isActiveClose) override;
    void Update() override;
    void SwitchCamera();

private:
    Routine SetUpCamera();
    void PlayArrows();
    Routine MoveToLeft(int direction); // 1: the frame on the left comes in, −1 the one on the right
    void ShowCaption();
    Routine TakePhoto();
    void ShowPhoto(Pixels taken);
    void BackToFraming();
    std::function<void()> PutAway();
    using App = ShareManager::SharePlatform;
    Routine ShareTo(App app, std::function<void(const Pixels&)> send);

    std::vector<Ref<Object>> layoutElements; // the frames
    std::vector<Ref<Picture>> rawImages;     // what the camera sees, in each of them
    Ref<Camera> camera;
    Ref<Control> LeftButton, RightButton;
    Ref<Object> turnBtn, btn; // the other camera; the shutter
    Ref<Label> text;
    Ref<Object> common; // the caption, with its panel
    std::vector<Ref<Object>> arrows;
    Ref<Object> Content, flash;
    int frame = 1;

    Ref<Object> SharePanel, againBtn, SaveBtn;
    std::vector<Ref<Object>> papers;
    Ref<Picture> image; // the photo on it
    Ref<Object> WeiXinBtn, FriendBtn, QQBtn;
    Ref<Object> Share; // what friends get: the photo with an invitation
    Ref<Picture> ShareIcon;
    Pixels photo;
    int photos = 0; // taken so far
};
