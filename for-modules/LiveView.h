#pragma once
#include "stage/Picture.h"

// Shows on the picture beside it, all the time, what is seen of another object, with nothing behind that.
//     MiscUtils.GetCameraRawImage(corner.Picture, board)
class LiveView : public Component {
public:
    FIELDS(seen)
    METHODS(GetCameraRawImage)

    static void GetCameraRawImage(Ref<Picture> picture, Ref<Object> seen);
    void Enabled() override;

private:
    Routine Watch();
    Ref<Object> seen;
};
