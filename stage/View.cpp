#include "stage/View.h"
#include "stage/Clock.h"
#include "stage/Painter.h"
#include "stage/Routine.h"
#include "stage/Scene.h"
#include "stage/Sprite.h"
#include "stage/Texture.h"
#include "stage/sdl/Gl.h"
#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace View {
static constexpr double stillAfter = 2; // Then large pictures that are out of sight go.
static double drawnAt = 0;
static double hurriedAt = 0;         // when something moved fast, or somebody touched the device
static std::vector<int64_t> fingers; // Their place is the finger's number; −1 stands for none.

void Resize(int wide, int tall)
{
    constexpr float widest = 0.75f, designWidth = 1080, designHeight = 1920;
    height = tall;
    width = std::min(wide, int(float(tall) * widest));
    const float shape = float(width) / float(height);
    // All of the design is seen: long phones match its width, whatever is wider its height.
    Scene::SetCanvasSize({ std::max(designWidth, designHeight * shape), std::max(designHeight, designWidth / shape) });
    isDrawn = false;
    isNew = true;
}

Rect Whole() { return { -Scene::CanvasSize() / 2, Scene::CanvasSize() / 2 }; }

Vec2 FromDevice(Vec2 part, int across, int down)
{
    const float shown = std::min(float(across), float(width) * float(down) / float(height)); // wide
    part.x = 0.5f + (part.x - 0.5f) * float(across) / shown;
    return Screen::ToCanvas(part * Screen::Size());
}

// ---- When it is drawn ----

void Draw(bool isVisible, bool canRest, void (*draw)(bool onlyStirred))
{
    isDrawn = false;
    if (!isVisible) {
        if (Routines::AwaitEndOfFrame()) // One of them may read what it looks like now.
            Painter::Update();
        else
            Painter::Skip();
        return;
    }
    Painter::Update();
    if (std::exchange(Painter::farthest, 0.f) >= Clock::realStep / slowFrame || Texture::hasNews)
        Hurry();
    const bool isSlow = Painter::stirred < 1 && Clock::real - drawnAt < slowFrame;
    if (!canRest || isNew || Texture::hasNews || (Painter::HasChanged() && !isSlow)) {
        draw(!isNew && !Texture::hasNews);
        drawnAt = Clock::real;
    } else if (Clock::real - drawnAt >= stillAfter) {
        Painter::KeepCovered();
        Album::ForgetUnseen(1);
    }
    isNew = false;
}

void Drawn()
{
    Painter::Rest();
    isDrawn = true;
    if (Texture::drawings % 64 == 0) {
        Painter::KeepCovered();
        Album::ForgetUnseen(120);
    }
}

void Hurry() { hurriedAt = Clock::real; }

// Where nothing moves, as long as the scene rests; where all is slow, until its picture would be drawn.
double Pause(double rest)
{
    if (drawnAt == Clock::real || Painter::HasChanged() || Texture::hasNews)
        rest = 0; // What goes by the picture has not seen its last change yet.
    if (Clock::real - drawnAt < stillAfter)
        rest = std::min(rest, stillAfter);
    constexpr double soon = 0.25;
    return Clock::real - hurriedAt > soon ? std::max(rest, slowFrame) : rest;
}

// ---- Reading it ----

Pixels Read(Rect canvas)
{
    const auto pixel = [](float at, int size) { return std::clamp(int(std::lround(at)), 0, size); };
    const Vec2 low = Screen::ToPixel(canvas.min), high = Screen::ToPixel(canvas.max);
    const int left = pixel(low.x, width), right = pixel(high.x, width);
    const int top = pixel(high.y, height), bottom = pixel(low.y, height);
    return Gl::Read(left, top, right - left, bottom - top);
}

Pixels ReadAlone(const Object& object)
{
    const Rect area = Painter::Show(object);
    const Vec2 pixels = area.Size() * Screen::Size() / Scene::CanvasSize();
    const int across = std::clamp(int(std::ceil(pixels.x)), 1, 4096),
              down = std::clamp(int(std::ceil(pixels.y)), 1, 4096);
    return Gl::DrawAlone(across, down, area);
}

// ---- Fingers ----

int FingerNumber(int64_t id, bool isDown)
{
    auto found = std::ranges::find(fingers, id);
    if (found == fingers.end() && isDown) {
        found = std::ranges::find(fingers, -1);
        found = found == fingers.end() ? fingers.insert(found, id) : (*found = id, found);
    }
    return found == fingers.end() ? -1 : int(found - fingers.begin());
}

void LiftFinger(int number) { fingers[size_t(number)] = -1; }
void ForgetFingers() { fingers.clear(); }
}

Vec2 Screen::Size() { return { float(View::width), float(View::height) }; }

Vec2 Screen::ToCanvas(Vec2 pixel)
{
    const Vec2 part = pixel / Size() - Vec2 { 0.5f, 0.5f };
    return Vec2 { part.x, -part.y } * Scene::CanvasSize();
}

Vec2 Screen::ToPixel(Vec2 canvas)
{
    const Vec2 part = canvas / Scene::CanvasSize();
    return Vec2 { part.x + 0.5f, 0.5f - part.y } * Size();
}

Pixels Screen::Read() { return Read(View::Whole()); }

Pixels Screen::ReadWithout(const Object& object)
{
    const auto leaveOut = [](const Object* one) {
        Painter::leftOut = one;
        Scene::isRearranged = true;
        View::isDrawn = false;
    };
    leaveOut(&object);
    Pixels pixels = Read();
    leaveOut(nullptr);
    return pixels;
}
