#pragma once
#include "stage/HotFix.h"
#include "stage/Picture.h"

// A cake on its belt, or one that is spoken of.
class Game18Cake : public Component {
public:
    FIELDS(icon, definedCakeTextures, border, badge)
    METHODS(SetTexture, Kinds, SetNumber)

    void SetTexture(int cake);
    int Kinds() const { return int(definedCakeTextures.size()); }
    void SetNumber(int counted); // on a badge, for who learns to count them

    Ref<Object> border; // round the one that is spoken of
    Ref<Object> badge;

private:
    Ref<Picture> icon;
    std::vector<Sprite> definedCakeTextures;
};
