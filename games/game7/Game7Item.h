#pragma once
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "widgets/CommonAnimationNew.h"

// A cell of the board: its colour, the numeral on it, and a frame when the child may fill it
class Game7Item : public Component {
public:
    FIELDS(image, HeadImg, FixedImg, WrongImg, WrongImgbg, Star, Star1, headCa, HeadAngleAnimCa, SeleteAdd, SeleteImg)
    METHODS(Init, ShowNum, SetFixImg, ChangeClashStatu, ChangRightCount, PlayItemAnim, Dance)
    STATE(isInnate)

    void Init(Color color, bool isGiven);
    void ShowNum(Sprite numeral); // An empty sprite takes it away.
    void SetFixImg(bool isShow);
    void ChangeClashStatu(bool isOpen);
    void ChangRightCount(); // stars for the right numeral
    void PlayItemAnim();    // Its numeral pops in.
    void Dance();

    Ref<Picture> HeadImg;
    Ref<Object> WrongImg; // A tap on it takes the numeral away.

private:
    Ref<Picture> image, FixedImg;
    Ref<Object> WrongImgbg, Star, Star1;
    Ref<CommonAnimationNew> headCa, HeadAngleAnimCa;
    Sprite SeleteAdd, SeleteImg; // the frame, and that of a chosen cell
    bool isInnate = true;
};
