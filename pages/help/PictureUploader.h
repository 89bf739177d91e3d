#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"
#include "stage/Picture.h"

// A place for a picture
class PictureUploader : public Component {
public:
    FIELDS(BtnAddPic, BtnDelPic, PicContent)
    METHODS(RefreshLoadTexture, MiddleOf)
    void RefreshLoadTexture(const Sprite& photo); // none: it waits for one

    static constexpr int smallCopy = 800;        // the longer side of what is shown of a photo
    static Sprite MiddleOf(const Sprite& photo); // as a square

    Ref<Object> BtnAddPic, BtnDelPic;

private:
    Ref<Picture> PicContent;
};
