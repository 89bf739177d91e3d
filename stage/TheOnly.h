#pragma once
#include "stage/PerRun.h"
#include "stage/Scene.h"

// The one of its kind, below the root: made when it is first asked for, and anew in each run.
template <class T> Ref<T> TheOnly()
{
    static PerRun<Ref<T>> one;
    if (!*one)
        one = Object::New(std::string(infoOf<T>.name), Scene::Root())->template Add<T>();
    return one;
}
