#pragma once
#include "games/game16/Game16Garden.h"
#include "stage/Picture.h"

class CommonAnimationNew;
class SequenceAnimation;

// A cell of the garden: earth, with a bar or without, or a flower of the ring
class DSContrl : public Component {
public:
    FIELDS(BG, earth, Pic, SpriteAnim, dot, NavNode, vectoryDisplayAnim, img_ShootPointNormal, img_ShootPointLight,
        img_TargetNormal, img_TargetSelecting, img_TargetSelected, isAwake)
    METHODS(FlushType, ShowEjection, ShowTarget, TargetSelecteNormal, TargetSelected, ShootNormal, ShootLight, Ejection,
        LightUp, VictoryDisplay, SetPic)
    STATE(towards)

    void FlushType(const Game16Garden::Cell& cell); // as in a garden that nobody has seen yet
    void ShowEjection(bool isShown);                // the bar
    void ShowTarget();                              // The flower wakes, and can be tapped.
    void TargetSelecteNormal();                     // It sleeps again.
    void TargetSelected();                          // It is in full bloom.
    void ShootNormal();
    void ShootLight();
    void Ejection();       // The ball hits the bar,
    void LightUp();        // or has flown over the earth.
    void VictoryDisplay(); // A flower wakes among stars.

    bool isAwake = false;

private:
    void SetPic(const Sprite& sprite, float angle = 0);

    Ref<Picture> BG, Pic;
    Color earth;
    Ref<SequenceAnimation> SpriteAnim; // of a bar that is hit
    Ref<Object> dot, NavNode;          // in the middle of the earth: before the ball came, and after
    Ref<Object> vectoryDisplayAnim;
    Sprite img_ShootPointNormal, img_ShootPointLight, img_TargetNormal, img_TargetSelecting, img_TargetSelected;
    float towards = 0; // the turn of the arrow where the ball starts
};
