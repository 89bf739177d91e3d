/*
 * Turns a scroll view into pages that snap, with scenes and dots that follow the scroll position.
 * Letting go picks a page and TurnTo animates the view there; AfterUpdate reads the position back
 * and sets scenes and dots by it, so dragging and animation share one path. Pages and scenes go
 * together by index.
 */
#include "tools/gallery/Gallery.h"
#include "stage/Group.h"
#include "stage/Tween.h"

COMPONENT(Gallery, Component)

static constexpr float pageSeconds = 0.38f;
static constexpr float fling = 400;         // points a second: a short, quick movement turns the page too
static constexpr float sceneSlides = 0.15f; // of the page's way

void Gallery::Started()
{
    view->onEnd.Add<&Gallery::OnLetGo>(this);
    Arrange();
}

void Gallery::Arrange()
{
    arrangedFor = view->object->Area().Size();
    const int count = int(pages.size());
    view->content->SetAreaSize({ arrangedFor.x * float(count), arrangedFor.y });
    for (int i = 0; i < count; ++i) {
        pages[i]->SetAreaSize(arrangedFor);
        // Places count from the middle: three pages of width 1000 stand at -1000, 0 and 1000.
        pages[i]->SetAt({ arrangedFor.x * (float(i) - float(count - 1) / 2), 0 });
    }
    // The part runs from 0 to 1 over the gaps between pages, so page 1 of 3 is at 0.5. This needs
    // at least two pages.
    view->SetPart({ float(current) / float(count - 1), 0 });
    // No page rests at -1, so the next AfterUpdate sets the scenes for the new size even if the
    // place is the same.
    shown = -1;
}

float Gallery::Place() const { return view->Part().x * float(pages.size() - 1); }

void Gallery::OnLetGo()
{
    const float speed = view->Velocity().x;
    // Moving to the left means going on. From page 1, a speed of -600 leads to page 2; a slow
    // release at place 1.7 goes to the nearest, also 2. The clamp below allows one page at a time.
    const int next = speed < -fling ? current + 1 : speed > fling ? current - 1 : int(std::lround(Place()));
    TurnTo(std::clamp(next, current - 1, current + 1));
}

void Gallery::TurnTo(int page)
{
    current = std::clamp(page, 0, int(pages.size()) - 1);
    view->Stop();
    const float goal = float(current) / float(pages.size() - 1);
    Animate(this, view->Part().x, goal, pageSeconds, [this](float part) {
        // A finger that takes hold during the animation wins over it.
        if (!view->IsDragged())
            view->SetPart({ part, 0 });
    }).With(Ease::Out);
}

void Gallery::AfterUpdate()
{
    if (view->object->Area().Size() != arrangedFor)
        Arrange();
    const float place = Place();
    if (place == shown)
        return;
    shown = place;
    for (int i = 0; i < std::ssize(scenes); ++i) {
        // At place 0.25, scene 0 is fully opaque and scene 1 lies over it with opacity 0.25; the
        // others are off.
        const float away = float(i) - place; // The next scene comes over the one before it.
        scenes[i]->SetActive(away > -1 && away < 1);
        pages[i]->SetActive(scenes[i]->IsActive()); // What is not seen rests.
        scenes[i]->SetAt({ away * sceneSlides * arrangedFor.x, 0 });
        scenes[i]->Find<Group>()->SetOpacity(std::min(1.f, 1 - away));
    }
    for (int i = 0; i < std::ssize(dots); ++i) {
        const float near = std::max(0.f, 1 - std::abs(float(i) - place));
        dots[i]->SetColor(Mix(Color(1, 1, 1, 0.6f), Color(1, 0.79f, 0.25f), near));
        dots[i]->object->SetScale(1 + near * 0.5f);
    }
}
