/*
 * Steps the scene by hand at 50 frames a second and builds a list under its root, so that a test
 * can pull it and ask which entry stands at the view's own position. Drag and Frames move the time
 * on, and Middle reads the positions they leave. Destroying a List ends the run of the whole
 * scene.
 */
#pragma once
#include "stage/Input.h"
#include "stage/Layout.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include <fmt/format.h>

// What tests of lists share: time, a finger that pulls, and a list.

inline void Frames(float seconds)
{
    // Rounding keeps 0.3 seconds at 15 frames even if the product falls just short.
    for (int i = 0; i < int(std::lround(seconds * 50)); ++i)
        Scene::Frame(0.02);
}

inline void Drag(Vec2 from, Vec2 way, float seconds, float rest = 0)
{
    Input::Finger(0, Input::Phase::Down, from);
    // Below 0.01 seconds this is 0: no move is sent, and the finger lifts at the far end.
    const int steps = int(std::lround(seconds * 50));
    for (int i = 1; i <= steps; ++i) {
        Input::Finger(0, Input::Phase::Move, from + way * (float(i) / float(steps)));
        Scene::Frame(0.02);
    }
    Frames(rest);
    Input::Finger(0, Input::Phase::Up, from + way);
    Scene::Frame(0.02);
}

// Entries named 0, 1, 2 … side by side, or below each other
template <class L, class V> struct List {
    List(int count, Vec2 view, Vec2 entry)
    {
        object->SetSize(view);
        object->Add<Picture>();
        content->SetAnchors({ 0, 1 }, { 0, 1 });
        content->SetPivot({ 0, 1 });
        content->SetAt({});
        content->SetSize(view * 2); // until the first frame
        const Ref<L> layout = content->Add<L>();
        layout->align = { 0, 1 };
        const Ref<ContentFitter> fitter = content->Add<ContentFitter>();
        // A Row fits and scrolls across, another layout upright.
        fitter->width = std::is_same_v<L, Row>;
        fitter->height = !fitter->width;
        for (int i = 0; i < count; ++i)
            Object::New(fmt::format("{}", i), content)->SetSize(entry);
        this->view = object->Add<V>();
        this->view->content = content;
        this->view->goesAcross = fitter->width;
        this->view->goesUpright = fitter->height;
    }
    ~List() { Scene::EndRun(); }

    std::string Middle() const // the entry that stands exactly there
    {
        for (const Ref<Object>& entry : content->Children())
            if ((entry->WorldAt() - object->WorldAt()).Length() < 0.5f)
                return entry->name;
        return "none";
    }
    // The order matters: content needs object as its parent.
    Ref<Object> object = Object::New("View", Scene::Root()), content = Object::New("List", object);
    Ref<V> view;
};
