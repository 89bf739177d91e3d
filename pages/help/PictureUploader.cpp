/*
 * Fills or empties a place for a picture, showing the square middle of the photo.
 */
#include "pages/help/PictureUploader.h"
#include "stage/HotFix.h"

COMPONENT(PictureUploader, Component)

void PictureUploader::RefreshLoadTexture(const Sprite& photo)
{
    HOTFIX(photo);
    PicContent->object->SetActive(bool(photo));
    PicContent->SetSprite(MiddleOf(photo));
    BtnDelPic->SetActive(bool(photo));
}

Sprite PictureUploader::MiddleOf(const Sprite& photo)
{
    HOTFIX_STATIC(photo);
    if (!photo)
        return {};
    // A photo of 800 by 600 gives side 600 and the part that starts at (100, 0).
    const int width = int(photo.Size().x), height = int(photo.Size().y), side = std::min(width, height);
    return photo.Part((width - side) / 2, (height - side) / 2, side, side);
}
