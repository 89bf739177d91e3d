#pragma once
#include "games/game1/Game1Controller.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "widgets/CommonAnimationNew.h"

enum class Game1ItemType { Answer, NonAnswer, Placeholder };
CHOICES(Game1ItemType, Answer, NonAnswer, Placeholder)

// A tile: it appears, turns its picture if it must, and tells the node when it is tapped.
class Game1Item : public Component {
public:
    FIELDS(icon, openingShowCA, ItemType)
    METHODS(Show, HopTo, onTapped)
    STATE(RotateType, IsOpeningShowOver)

    void Show(Color color, Sprite texture, Game1ItemRotateType turn);
    Ref<Object> HopTo(Ref<Object> friendly); // gives its picture, which leaves the tile
    void Created() override;
    void Update() override;

    Event<Ref<Game1Item>> onTapped;
    Game1ItemType ItemType = Game1ItemType::Placeholder;

private:
    Ref<Picture> icon;
    Ref<CommonAnimationNew> openingShowCA;
    Game1ItemRotateType RotateType = Game1ItemRotateType::None;
    bool IsOpeningShowOver = false;
};
