/*
 * Sizes a picture from its own size and its parent's area, keeping its shape, then shifts it so
 * that the chosen sides meet.
 */
#include "for-modules/ScaleEqually.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"

COMPONENT(ScaleEqually, Component)

void ScaleEqually::Enabled()
{
    if (!img)
        img = Find<Picture>();
    if (!parentRectTransform)
        parentRectTransform = object->Parent();
}

void ScaleEqually::ForceAdapt(LayoutType type)
{
    HOTFIX(type);
    imgLayoutType = type;
    Enabled();
    const Vec2 own = img ? img->OwnSize() : Vec2();
    if (!parentRectTransform || own.x <= 0 || own.y <= 0)
        return;
    const Vec2 room = parentRectTransform->Area().Size(), scales = room / own;
    finalScale = type == LayoutType::TopFull ? scales.x : std::max(scales.x, scales.y);

    const Vec2 size = own * finalScale, over = (size - room) / 2;
    const Ref<Object> picture = img->object;
    picture->SetScale(1);
    picture->SetAnchors({ 0.5f, 0.5f }, { 0.5f, 0.5f });
    picture->SetPivot({ 0.5f, 0.5f });
    picture->SetSize(size);
    // In the order of LayoutType. A 100 x 50 picture in a 200 x 200 parent gets scale 4 and size
    // 400 x 200, so over.x is 100, and Left moves it by +100 until the left sides meet.
    constexpr Vec2 sides[] { { 0, 0 }, { 1, 0 }, { -1, 0 }, { 0, -1 }, { 0, 1 }, { 0, -1 } };
    picture->SetAt(over * sides[size_t(type)]);
    Layout::Now(picture);
}
