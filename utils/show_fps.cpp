#include "utils/show_fps.h"
#include "stage/Label.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include <fmt/format.h>

COMPONENT(show_fps, Component)

void show_fps::Started()
{
    prev_time = Clock::real;
    label = Object::New("FPS", Scene::Root())->Add<Label>();
    label->SetColor({ 1, 0, 0 });
    label->align = Align::Left;
    label->upright = Upright::Top;
    label->wraps = false;
    label->takesTaps = false;
    label->object->SetPivot({ 0, 1 });
    label->SetText("FPS:0.00");
    Place();
}

void show_fps::AfterUpdate()
{
    ++i_frames;
    Place();
    const double passed = Clock::real - prev_time;
    if (passed < time_delta)
        return;
    label->SetText(fmt::format("FPS:{:.2f}", i_frames / passed));
    prev_time = Clock::real;
    i_frames = 0;
}

// Pixels count here, whatever the size of the canvas.
void show_fps::Place()
{
    const Vec2 corner = Screen::ToCanvas({ 20, 20 });
    const float pixel = (Screen::ToCanvas({ 21, 20 }) - corner).x;
    label->object->SetAt(corner);
    label->object->SetAreaSize(Vec2 { 200, 200 } * pixel);
    if (label->size != 40 * pixel) {
        label->size = 40 * pixel;
        label->Changed();
    }
    if (label->object != &Scene::Root()->ChildAt(Scene::Root()->ChildCount() - 1))
        label->object->SetIndex(-1);
}

void show_fps::Ended()
{
    if (label)
        label->object->Destroy();
}
