#pragma once
#include "stage/Graphic.h"
#include "stage/Sprite.h"

// Many small pictures that fly off and fade: the smoke of a car, stars around what was right.
//
//     Exhaust  size=20,20  Particles sprite=Shader/cloud_2x2_hard/cloud_2x2_hard frames=4 rate=20 direction=180
//     Stars    size=300,80 Particles sprite=Common/OtherSprite/star-full burst=24 spread=360 gravity=900
class Particles : public Graphic {
public:
    FIELDS(sprite, frames, rate, burst, seconds, speed, direction, spread, gravity, width, growth, spin, isLight)
    METHODS(Burst, Count)
    Particles() { takesTaps = false; }

    void Burst(int count); // so many at once, from anywhere in the object's rectangle
    int Count() const { return int(all.size()); }

    void Enabled() override { Burst(burst); }
    void Disabled() override { all.clear(); }
    void Update() override;
    void Draw(Mesh& mesh) override;

    float rate = 0; // so many a second, while it is on

private:
    struct Particle {
        Vec2 at, speed; // on the canvas, so that they stay behind when the object moves
        float age, seconds, angle, spin, width;
        int frame;
    };
    float Random(float least, float most);

    Sprite sprite;
    int frames = 1;                    // side by side and below each other in the sprite: 1, 4 or 9; each takes one
    int burst = 0;                     // so many each time when it is shown
    float seconds = 1;                 // each lives about so long
    float speed = 200;                 // points a second, about
    float direction = 90, spread = 40; // degrees, counterclockwise from the right
    float gravity = 0;                 // downwards, points a second more each second
    float width = 40, growth = 1;      // growth: how much larger it is at its end
    float spin = 90;                   // degrees at most, to either side: at first, and each second
    bool isLight = false;              // adds to what is below it

    std::vector<Particle> all;
    float due = 0;
    uint32_t chance = 1; // of its own: what flies about changes no game
};
