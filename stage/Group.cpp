#include "stage/Group.h"
#include "stage/Object.h"

COMPONENT(Group, Component)

void Group::SetOpacity(float value)
{
    if (opacity == value)
        return;
    opacity = value;
    Changed();
}

void Group::Changed()
{
    if (object)
        object->Touch(); // All below is drawn anew, as when it moves.
}
