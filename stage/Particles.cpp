/*
 * Keeps a list of small flying pictures and turns them into quads. Burst adds them, Update moves
 * them, drops the old ones and lets the rate bring new ones, and Draw writes four points for each.
 * They live in canvas coordinates, so Draw takes them back through the inverse of the object's
 * matrix.
 */
#include "stage/Particles.h"
#include "stage/Clock.h"
#include "stage/Object.h"
#include <numbers>

COMPONENT(Particles, Graphic)

static constexpr float degree = std::numbers::pi_v<float> / 180;

float Particles::Random(float least, float most)
{
    // The unsigned product wraps around. The upper 24 bits fit a float exactly, so the share stays
    // below 1 and a frame picked from 0 to 4 is 0, 1, 2 or 3.
    chance = chance * 1664525 + 1013904223;
    return Mix(least, most, float(chance >> 8) / float(1 << 24));
}

void Particles::Burst(int count)
{
    const Rect& area = object->Area();
    for (int i = 0; i < count; ++i) {
        const Vec2 own = area.At({ Random(0, 1), Random(0, 1) });
        const float way = (direction + Random(-0.5f, 0.5f) * spread) * degree;
        all.push_back({ object->World() * own, Vec2 { std::cos(way), std::sin(way) } * (speed * Random(0.6f, 1.4f)), 0,
            seconds * Random(0.7f, 1.3f), Random(-spin, spin), Random(-spin, spin), width * Random(0.7f, 1.3f),
            int(Random(0, float(frames))) });
    }
    if (count > 0)
        Redraw();
}

void Particles::Update()
{
    for (Particle& one : all) {
        one.age += Clock::step;
        one.speed.y -= gravity * Clock::step;
        one.at += one.speed * Clock::step;
        one.angle += one.spin * Clock::step;
    }
    // Asked before the old ones go: when the last one ends, one more redraw is needed to take it
    // off the screen.
    const bool wereThere = !all.empty();
    std::erase_if(all, [](const Particle& one) { return one.age >= one.seconds; });
    // The fraction is carried over: 0.3 due a frame gives 0.3, 0.6, 0.9, then 1.2, so one is born
    // and 0.2 stays.
    due += rate * Clock::step;
    const int born = int(due);
    due -= float(born);
    Burst(born);
    if (wereThere)
        Redraw();
}

void Particles::Draw(Mesh& mesh)
{
    const Ref<Texture> page = sprite.Page();
    if (sprite && !page)
        return;
    mesh.Use(page, isLight ? Blend::Add : Blend::Normal);
    const SheetPicture& picture = sprite.Picture();
    // Four frames make a side of 2, so frame 3 is in column 1, row 1.
    const int side = std::max(1, int(std::lround(std::sqrt(float(frames)))));
    const Vec2 pixels = page ? Vec2 { float(page->Width()), float(page->Height()) } : Vec2 { 1, 1 };
    const Vec2 step = Vec2 { float(picture.width), float(picture.height) } / float(side);
    const float shape = page ? step.y / step.x : 1;
    const Matrix own = object->World().Inverse();
    for (const Particle& one : all) {
        const float part = one.age / one.seconds;
        Color faded = color;
        // Full after a tenth of its life, fading from the half on: 0.5 at 0.75.
        faded.a *= std::min({ 1.f, part * 10, (1 - part) * 2 }); // There at once, gone softly
        const uint32_t tint = Pack(faded);
        const Vec2 from = Vec2 { float(picture.x), float(picture.y) }
            + step * Vec2 { float(one.frame % side), float(one.frame / side) };
        const float half = one.width * Mix(1.f, growth, part) / 2, angle = one.angle * degree;
        const Vec2 across = Vec2 { std::cos(angle), std::sin(angle) } * half;
        const Vec2 up = Vec2 { -std::sin(angle), std::cos(angle) } * (half * shape);
        const uint32_t first = uint32_t(mesh.points.size());
        for (const Vec2 corner : { Vec2 { 0, 1 }, Vec2 { 0, 0 }, Vec2 { 1, 0 }, Vec2 { 1, 1 } }) // counted from above
            mesh.points.push_back(
                { (own * Vec3 { one.at + across * (2 * corner.x - 1) + up * (1 - 2 * corner.y) }).Flat(),
                    (from + step * corner) / pixels, tint });
        for (const uint32_t corner : { 0, 1, 2, 2, 3, 0 })
            mesh.corners.push_back(first + corner);
    }
}
