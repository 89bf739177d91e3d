/*
 * Keeps the list of enabled Raised components sorted by order and reports each change to the
 * scene.
 */
#include "stage/Raised.h"
#include "stage/Object.h"
#include "stage/Scene.h"
#include <algorithm>

COMPONENT(Raised, Component)

void Raised::Enabled()
{
    all.push_back(this);
    Changed();
}

void Raised::Disabled()
{
    std::erase(all, this);
    Changed();
}

void Raised::Changed()
{
    // Stable, so those of equal order keep their places.
    std::ranges::stable_sort(all, {}, &Raised::order);
    Scene::isRearranged = true;
}

bool Raised::Is(const Object& object)
{
    return std::ranges::any_of(all, [&object](const Raised* one) { return one->object == &object; });
}
