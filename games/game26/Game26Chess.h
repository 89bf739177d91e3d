#pragma once
#include "games/game26/Game26Controller.h"
#include "stage/Picture.h"

// A block of the board. Its pictures are drawn upright and turned for those that lie.
class Game26Chess : public Component {
public:
    FIELDS(face, light, lip, halo, arrows, definedTargetTextures, targetLip, blocks, lights, defined1x2BackColors,
        defined1x2ShadowColors, defined1x3BackColors, defined1x3ShadowColors, index)
    METHODS(Apply, ApplyTarget)

    void Apply(Vec2 size, float cell, float turn); // an ordinary block
    void ApplyTarget(Vec2 size, float cell, float turn);

    int index = 0; // among the blocks of the rules

private:
    void Shape(Vec2 size, float cell, float turn);

    Ref<Picture> face, light, lip;
    Ref<Object> halo; // around who wants to get out
    std::vector<Ref<Object>> arrows;
    std::vector<Sprite> definedTargetTextures; // who wants to get out
    Color targetLip;
    std::vector<Sprite> blocks, lights; // of two cells, and of three
    std::vector<Color> defined1x2BackColors, defined1x2ShadowColors, defined1x3BackColors, defined1x3ShadowColors;
};
