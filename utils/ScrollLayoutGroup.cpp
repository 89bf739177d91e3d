#include "utils/ScrollLayoutGroup.h"
#include "stage/HotFix.h"
#include <stdexcept>

namespace Orix::EngineCoreModule::UI {
COMPONENT(ScrollLayoutGroup, Layout)

void ScrollLayoutGroup::SetCenterIndex(float value)
{
    HOTFIX(value);
    if (value == centerIndex)
        return;
    centerIndex = value;
    Changed();
}

void ScrollLayoutGroup::SetLayoutChildToCenter(Ref<Object> child)
{
    HOTFIX(child);
    SetCenterIndex(float(GetLayoutChildIndex(child)));
}

int ScrollLayoutGroup::GetLayoutChildIndex(Ref<Object> child) const
{
    const std::vector<Object*> children = Arranged();
    const auto found = std::ranges::find(children, child.Get());
    if (!child || found == children.end())
        throw std::invalid_argument("child");
    return int(found - children.begin());
}

float ScrollLayoutGroup::Wanted(Axis axis) const // what its largest child wants
{
    float largest = 0;
    for (const Object* child : Arranged())
        largest = std::max(largest, Part(WantedSize(*child), axis));
    return largest + Part({ padding.left + padding.right, padding.bottom + padding.top }, axis);
}

void ScrollLayoutGroup::Arrange(Axis axis)
{
    const Rect inside = Inside();
    const bool isAlong = horizontal == (axis == Across);
    const float pitch = isAlong ? Wanted(axis) * (axis == Across ? 1 : -1) : 0; // The next one stands right or below.
    float steps = -centerIndex;
    for (Object* child : Arranged()) {
        const float size = Part(WantedSize(*child), axis);
        const float room = Part(inside.Size(), axis) - size;
        Put(*child, axis, Part(inside.min, axis) + room * Part(align, axis) + pitch * steps++, size);
    }
}
}
