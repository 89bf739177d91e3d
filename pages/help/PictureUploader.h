#pragma once
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Object.h"
#include "stage/Picture.h"

// A place for a picture
class PictureUploader : public Component {
public:
    FIELDS(BtnAddPic, BtnDelPic, PicContent)
    METHODS(RefreshLoadTexture, MiddleOf, deletePicture, uploadPicture)
    void RefreshLoadTexture(const Sprite& photo); // none: it waits for one

    static constexpr int smallCopy = 800;        // the longer side of what is shown of a photo
    static Sprite MiddleOf(const Sprite& photo); // as a square

    Ref<Object> BtnAddPic, BtnDelPic;
    Event<int> deletePicture; // which place the picture had, from 0 on
    Event<> uploadPicture;    // Its first one was chosen.

private:
    Ref<Picture> PicContent;
};
