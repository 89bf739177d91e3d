#pragma once
#include "games/game15/Game15Model.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"

// A tile of the road, with what stands on it.
class Game15ItemView : public Component {
public:
    FIELDS(_groundImage, _onGroundImage, OnEndImage, OnAngerImg, link, _rotateTime, turns, openTreasure)
    METHODS(Init, ClickRotate, IsInRotate, StartPointAnim, SetAngerImg, OpenTreasure, HideAllImg, ItemEndAnim)
    STATE(isStart, isEnd, isInRotate)

    void Init(const Game15ItemModel& model, Sprite road);
    void ClickRotate(bool isLinked = false); // a quarter turn; linked: another tile takes it along
    bool IsInRotate() const { return isInRotate; }

    void StartPointAnim(); // The duckling comes, or its treasure.
    void SetAngerImg();    // It yawns with impatience, for a moment.
    void OpenTreasure();
    void HideAllImg();
    void ItemEndAnim();

private:
    Ref<Picture> _groundImage;
    Ref<Object> _onGroundImage, OnEndImage, OnAngerImg, link;
    Sprite openTreasure;
    float _rotateTime = 0.2f;
    bool isStart = false, isEnd = false, isInRotate = false;
    int turns = 0; // quarter turns clockwise, also more than a whole one
};
